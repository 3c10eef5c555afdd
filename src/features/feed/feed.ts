/** The posts on the screen. Newer ones come from above and older ones from below, one load at a time. */
import { reactive } from 'vue'
import { toast } from '@/platform/dialogs'
import { askEither, endOfData, isYes, refusal } from '@/logic/ask'
import { postOf, type Post } from '@/logic/project/tongshiquan'
import { numberOf, type Row } from '@/logic/values'

const without = (posts: Post[], others: Post[]) => posts.filter(({ id }) => !others.some((other) => other.id === id))
const newestOf = (rows: Row[]) => rows.reduce((a, b) => (numberOf(b.TSQ_ID) > numberOf(a.TSQ_ID) ? b : a)).TSQ_ID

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
  let newest: unknown = 0
  let oldest: unknown = -1
  let current = 0

  /** With a range it is a query, which begins anew and overtakes a running load. */
  async function GetList(GETLX: 'TOP' | 'BOTTOM', range?: string) {
    if (feed.loading && !range) return
    const own = ++current
    const top = GETLX === 'TOP'
    feed.loading = true
    const STARTID = range ? 0 : top ? newest : oldest
    const members = { GETLX, RANGE: range ?? feed.range, STARTID, GETCOUNT: top ? 20 : 10 }
    const reply = await askEither('SYS_GETTSQLIST', members, { box: false })
    if (own !== current) return
    Object.assign(feed, { loading: false, failed: !reply })
    if (!reply) return
    if (range) {
      Object.assign(feed, { range, posts: [], ended: false })
      ;[newest, oldest] = [0, -1]
    }
    if (!isYes(reply)) {
      if (!top && refusal(reply) === endOfData) feed.ended = true
      return void (range || toast(refusal(reply)))
    }

    const rows = reply.slice(2)
    if (!rows.length) return
    const more = reply[1]?.MOREDATA === 'Y'
    // More new posts than were sent would leave a gap above the shown ones.
    const anew = oldest === -1 || (top && more)
    feed.administrator = rows[0].OQ00000440 === 'Y'
    const arrived = Date.now()
    const came = rows.map((row) => postOf(row, arrived))
    // A pinned post may come before newer ones, and again at its own place.
    feed.posts = anew ? came : top ? [...came, ...without(feed.posts, came)] : [...feed.posts, ...without(came, feed.posts)]
    if (top || anew) newest = newestOf(rows)
    if (!top || anew) {
      oldest = rows.at(-1)!.TSQ_ID
      feed.ended = !more
    }
  }

  return Object.assign(feed, {
    query: (range: string) => GetList('TOP', range),
    pulldownRefresh: () => GetList('TOP'),
    pullupRefresh: () => GetList('BOTTOM'),
    drop: ({ id }: Post) => void (feed.posts = feed.posts.filter((post) => post.id !== id)),
  })
}
