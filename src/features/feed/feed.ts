/** The posts on the screen. From the top they begin anew, since colleagues also like, comment on and delete those that are shown. */
import { reactive } from 'vue'
import { toast } from '@/platform/dialogs'
import { askEither, endOfData, isYes, refusal, saysNothing } from '@/logic/ask'
import { postOf, type Post } from '@/logic/project/tongshiquan'

export function useFeed() {
  const feed = reactive({
    posts: [] as Post[],
    range: 'ALL',
    administrator: false,
    loading: false,
    /** The first load got no answer. */
    failed: false,
    /** No older posts are expected. */
    ended: false,
  })
  let oldest: unknown = -1
  let current = 0

  /** The newest posts of a range overtake a running load; without a range older ones follow. */
  async function GetList(range?: string) {
    if (feed.loading && !range) return
    const own = ++current
    feed.loading = true
    const members = range
      ? { GETLX: 'TOP', RANGE: range, STARTID: 0, GETCOUNT: 20 }
      : { GETLX: 'BOTTOM', RANGE: feed.range, STARTID: oldest, GETCOUNT: 10 }
    const reply = await askEither('SYS_GETTSQLIST', members, { box: false })
    if (own !== current) return
    Object.assign(feed, { loading: false, failed: !reply })
    if (!reply) return
    // A refused pull-down takes nothing off the screen.
    if (range === feed.range && feed.posts.length && !isYes(reply) && !saysNothing(reply)) return void toast(refusal(reply))
    if (range) {
      Object.assign(feed, { range, posts: [], ended: false })
      oldest = -1
    }
    if (!isYes(reply)) {
      if (!range && refusal(reply) === endOfData) feed.ended = true
      return void (range || toast(refusal(reply)))
    }

    const rows = reply.slice(2)
    if (!rows.length) return
    feed.administrator = rows[0].OQ00000440 === 'Y'
    const arrived = Date.now()
    const came = rows.map((row) => postOf(row, arrived))
    // A pinned post may come before newer ones, and again at its own place.
    feed.posts.push(...came.filter(({ id }) => !feed.posts.some((post) => post.id === id)))
    oldest = rows.at(-1)!.TSQ_ID
    feed.ended = reply[1]?.MOREDATA !== 'Y'
  }

  return Object.assign(feed, {
    query: GetList,
    /** Not while another range is on its way: the shown one would take its place. */
    pulldownRefresh: () => (feed.loading ? undefined : GetList(feed.range)),
    pullupRefresh: () => GetList(),
    drop: ({ id }: Post) => void (feed.posts = feed.posts.filter((post) => post.id !== id)),
  })
}
