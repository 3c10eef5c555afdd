/** The colleague feed: posts with their likes, comments and marks, and each user's banner. */
import { parse, refuse, type Application, type Caller, type Row } from '../../app'
import { now } from '../../dates'
import { list } from '../../declare'
import { userName } from '../../names'
import { keepOfficePicture, officePhotos } from '../../photos'
import { anyModule, defineFor } from '../../rights'
import { idsOf } from '../../rows'
import { nextPlace, required, text, yesNo } from '../../values'
import { seed } from './rows'

/**
 * Answers the commands of the colleague feed and works on two tables. A post carries the ids of
 * those who like or collect it in its own row, while comments are rows of `TSQPL`. Deleted posts
 * are only marked and stay stored; `posts` leaves them out, and the commands that name a post find
 * it through `postOf`, so a deleted post can no longer be liked, collected or commented on. What a
 * client gets is built anew in `shown` for the user who asks.
 */
export const needs = ['organisation']

const longestText = 1000
const mostPictures = 9

/** Clients read these members by position, and a name may come twice, so no object can hold them. */
const inOrder = (members: string[][]) => `{${members.map((member) => member.map((part) => JSON.stringify(part)).join(':')).join(',')}}`
/**
 * Gives a new list and leaves the old one as it was. Adding an id twice keeps it once, and
 * removing an absent id changes nothing, so a repeated request does no harm.
 */
const marked = (ids: string[], id: string, on: boolean) => (on ? [...new Set([...ids, id])] : ids.filter((other) => other !== id))

export default function feed(app: Application) {
  seed(app)
  app.setParameters({ OQ00000440: 'N', 'OQ00000440@XSJL': 'Y', 'OQ00000440@ZJL': 'Y' })

  const posts = () => app.table('TSQ').filter(({ TSQ_SCBZ }) => TSQ_SCBZ !== 'Y')
  // Ids are compared as text, and a deleted post is refused just like an unknown one.
  const postOf = (id: unknown) => posts().find(({ TSQ_ID }) => TSQ_ID === text(id)) ?? refuse('该同事圈不存在或已删除！')
  const commentsOf = ({ TSQ_ID }: Row) => app.table('TSQPL').filter(({ TSQPL_TSQID }) => TSQPL_TSQID === TSQ_ID)
  const named = (id: string) => [id, userName(app, id)]
  // No likes give an empty text and not "{}".
  const likesText = ({ likes }: Row) => (likes.length ? inOrder(likes.map(named)) : '')

  // Exactly 1000 characters still pass. Whether empty content is allowed is left to the callers,
  // since a post may consist of pictures alone.
  function mayWrite({ user }: Caller, content: string) {
    if (user.USERS_TSQJYBZ === 'Y') refuse('当前用户已被禁言')
    if (content.length > longestText) refuse('内容超长！')
  }

  // The codes a client can send as RANGE. Each test gets the id of the asking user, so all but ALL
  // mean "mine".
  const ranges: Record<string, (post: Row, userId: string) => boolean> = {
    ALL: () => true,
    SC: (post, userId) => post.collectors.includes(userId),
    DZ: (post, userId) => post.likes.includes(userId),
    PL: (post, userId) => commentsOf(post).some(({ TSQPL_FROMID }) => TSQPL_FROMID === userId),
    FB: (post, userId) => post.TSQ_CJRID === userId,
  }

  // The raw lists of likes and collectors are taken out of the reply. Likes go out as text, and of
  // the collectors a user learns only whether he is one himself.
  function shown(post: Row, { user }: Caller): Row {
    const { likes: _, collectors, ...stored } = post
    const author = app.user(post.TSQ_CJRID)
    // Each comment has four pairs: number, writer, addressee, text. The addressee's pair stays
    // even when there is none, or the text would move to the third position. Writer and addressee
    // may be the same person, which would be one key in an object.
    const comments = commentsOf(post).map(({ TSQPL_XH, TSQPL_FROMID, TSQPL_TOID, TSQPL_NR }) =>
      inOrder([['XH', TSQPL_XH], named(TSQPL_FROMID), named(TSQPL_TOID), ['NR', TSQPL_NR]]),
    )
    return {
      ...stored,
      TSQ_CJR: author.USRNAME,
      HEADIMGURL: author.HEADIMGURL ?? '',
      TSQ_DZRY: likesText(post),
      SCBZ: yesNo(collectors.includes(user.USRID)),
      PLNR: comments.join(','),
      OQ00000440: app.parameter('OQ00000440', user),
    }
  }

  // The author may delete his post, and so may a user for whom the parameter is "Y".
  function deletePost({ TSQ_ID }: Row, user: Row) {
    const post = postOf(TSQ_ID)
    if (post.TSQ_CJRID !== user.USRID && app.parameter('OQ00000440', user) !== 'Y') refuse('只能删除自己发布的同事圈！')
    post.TSQ_SCBZ = 'Y'
  }
  // Only the writer may delete a comment; the parameter that opens other people's posts does not
  // count here. Unlike a post, the row is really removed.
  function deleteComment({ TSQPL_TSQID, TSQPL_XH }: Row, user: Row) {
    const comment = commentsOf(postOf(TSQPL_TSQID)).find((row) => row.TSQPL_XH === text(TSQPL_XH)) ?? refuse('评论不存在或已删除！')
    if (comment.TSQPL_FROMID !== user.USRID) refuse('只能删除自己的评论！')
    app.remove('TSQPL', comment)
  }

  app.define({
    /** Strictly by id, pinned posts too: the client pages by the first and the last id of a reply. */
    SYS_GETTSQLIST: list({
      rows: posts,
      key: 'TSQ_ID',
      filters: {
        // Several codes widen the result: "SC,DZ" gives the posts that the user has collected or
        // liked. A code that is not in `ranges` matches nothing.
        RANGE: (post, wanted, { user }) =>
          Object.entries(ranges).some(([code, fits]) => idsOf(wanted).includes(code) && fits(post, user.USRID)),
      },
      show: shown,
    }),
    /** It looks like a write to any table, and knows two forms only. */
    SYS_DOEXECDATA({ TYPE, TABLENAME, FIELDVALUE, WHERE }, { user }) {
      // Without a readable condition there are no keys, so the form below fits neither case and is
      // refused.
      const where: Row = parse(WHERE) ?? {}
      // Reduces the request to one text that must match exactly. Parsing and writing the value
      // again evens out its spacing, and sorting makes the order of the keys irrelevant. Any
      // additional key or other value changes the text, so it is refused.
      const form = [TYPE, TABLENAME, JSON.stringify(parse(FIELDVALUE) ?? FIELDVALUE), Object.keys(where).sort()].join(' ')
      if (form === 'EDIT TSQ {"TSQ_SCBZ":"Y"} TSQ_ID') deletePost(where, user)
      else if (form === 'DEL TSQPL "" TSQPL_TSQID,TSQPL_XH') deleteComment(where, user)
      else refuse('不允许此操作！')
    },
    DLG_TSQIMG_RUN: (_, { user }) => ({ TSQBANNER: user.TSQBANNER ?? '' }),
    TSQBANNER(_, { user, files: [picture] }) {
      if (!picture) refuse('没有收到图像！')
      // The banner points to the picture's /img/ address in place of its /thumb/ one.
      user.TSQBANNER = keepOfficePicture(app, 'banner', picture.name, picture).replace('/thumb/', '/img/')
      return { TSQBANNER: user.TSQBANNER }
    },
  })
  // Guests read the feed and leave no trace in it.
  defineFor(app, anyModule, {
    ADDTSQ({ CONTENT }, caller) {
      const { user, files } = caller
      const TSQ_ZT = String(CONTENT ?? '')
      mayWrite(caller, TSQ_ZT)
      if (!TSQ_ZT && !files.length) refuse('请填写内容或者添加图片！')
      if (files.length > mostPictures) refuse(`最多只能发布${mostPictures}张图片！`)
      // All checks come before this line, so a refused post uses up no id and stores no pictures.
      const post = { TSQ_ID: app.next('TSQ'), TSQ_CJRID: user.USRID, TSQ_CJSJ: now(), TSQ_ZT, TSQ_TP: officePhotos(app, 'TSQ', files) }
      app.table('TSQ').push({ ...post, TSQ_ZDBZ: 'N', likes: [], collectors: [] })
    },
    SYS_TSQPL({ TSQID, TOID, CONTENT }, caller) {
      const post = postOf(TSQID)
      mayWrite(caller, required(CONTENT, '评论内容'))
      // An addressee is optional, but one that is named must exist.
      if (text(TOID) && !userName(app, TOID)) refuse('用户不存在！')
      // Numbers count within one post, so a comment is identified by post and number together, as
      // `deleteComment` expects.
      const XH = nextPlace(commentsOf(post), 'TSQPL_XH')
      const comment = { TSQPL_FROMID: caller.user.USRID, TSQPL_TOID: text(TOID), TSQPL_NR: text(CONTENT) }
      app.table('TSQPL').push({ TSQPL_TSQID: post.TSQ_ID, TSQPL_XH: XH, ...comment })
      return { XH }
    },
    SYS_TSQDZ({ TYPE, TSQID }, { user }) {
      const post = postOf(TSQID)
      // Only the type "DZ" sets the like; any other value takes it away.
      post.likes = marked(post.likes, user.USRID, TYPE === 'DZ')
      return { DZRY: likesText(post) }
    },
    SYS_TSQSC({ TYPE, TSQID }, { user }) {
      const post = postOf(TSQID)
      post.collectors = marked(post.collectors, user.USRID, TYPE === 'SC')
    },
    SYS_TSQZD: ({ ZDBZ, TSQID }) => void (postOf(TSQID).TSQ_ZDBZ = yesNo(ZDBZ === 'Y')),
  })
}
