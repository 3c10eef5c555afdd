/** What a user does with a post. Each change is made on the shown post; the list isn't loaded again. */
import { choose, toast } from '@/platform/dialogs'
import { change, deleteComment, deletePost, likesOf, type Comment, type Person, type Post } from '@/logic/project/tongshiquan'
import { getCurUser } from '@/logic/records'
import { textOf } from '@/logic/values'
import { usePage, type MenuEntry } from '@/kit'

const failed = '操作失败:'

/**
 * The post and the administrator's right are passed as functions and read at each use, because
 * both may change after the page was set up.
 */
export function usePostActions(post: () => Post, administrator: () => boolean, deleted: () => void) {
  const page = usePage()
  const { userid } = getCurUser()
  const liked = () => post().likes.some(({ id }) => id === userid)

  async function DZTSQ() {
    const reply = await change('SYS_TSQDZ', { TYPE: liked() ? 'QX' : 'DZ', TSQID: post().id }, failed)
    // The whole list is replaced by the one in the reply, rather than the user's own entry being
    // added or removed here.
    if (reply) post().likes = likesOf(reply.DZRY)
  }
  async function SCTSQ() {
    // The new state is worked out once, before the request, so request, post and message agree
    // even if the post changes while waiting. Without a reply the post stays as it was.
    const collected = !post().collected
    if (!(await change('SYS_TSQSC', { TYPE: collected ? 'SC' : 'QX', TSQID: post().id }, failed))) return
    post().collected = collected
    toast(collected ? '收藏成功!' : '取消收藏成功!')
  }
  async function ZDTSQ() {
    const pinned = !post().pinned
    if (!(await change('SYS_TSQZD', { ZDBZ: pinned ? 'Y' : 'N', TSQID: post().id }, failed))) return
    post().pinned = pinned
    toast(pinned ? '置顶成功!' : '取消置顶成功!')
  }
  // Without a person the comment is on the post itself, and both members about the person are sent
  // empty.
  const PLTSQ = (to?: Person) => page.open('html/sys/tongshiquanpl', { TSQID: post().id, TOID: to?.id ?? '', TONAME: to?.name ?? '' })

  async function DelTSQ() {
    // The caller drops the post only after the user has confirmed and the deletion has succeeded.
    if ((await choose(['确定'], { title: '确定删除这条同事圈吗？' })) && (await deletePost(post()))) deleted()
  }
  async function DelTSQPL(comment: Comment) {
    if ((await choose(['删除评论'])) && (await deleteComment(post(), comment)))
      post().comments = post().comments.filter(({ XH }) => XH !== comment.XH)
  }

  return {
    // Built anew at each call, so the captions fit the present state. Deleting is offered to the
    // author and to administrators.
    entries: (): MenuEntry[] => [
      { caption: liked() ? '取消点赞' : '点赞', run: DZTSQ },
      { caption: '评论', run: () => PLTSQ() },
      { caption: post().collected ? '取消收藏' : '收藏', run: SCTSQ },
      { caption: post().pinned ? '取消置顶' : '置顶', run: ZDTSQ },
      ...(textOf(post().row.TSQ_CJRID) === userid || administrator() ? [{ caption: '删除', run: DelTSQ }] : []),
    ],
    /** A colleague's comment is answered, one's own is deleted. */
    DEALPLTSQ: (comment: Comment) => (comment.from.id === userid ? DelTSQPL(comment) : PLTSQ(comment.from)),
  }
}
