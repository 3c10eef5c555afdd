/** The knowledge base with its change requests, and the repair assistant's articles. */
import { refuse, type Application, type Row } from '../../app'
import { day } from '../../dates'
import { contains, declare, from, until, type Documents } from '../../declare'
import { addMenu } from '../../menu'
import { brandName, customerName } from '../../names'
import { defineFor } from '../../rights'
import { columns, mustBeFilled, text } from '../../values'
import { defineProcess } from '../../workflow'
import { seedArticles } from './articles'
import { content, seed } from './rows'

export const needs = ['customers', 'materials']

const menu = 'html/DC/DC_ZSK/'
const assistant = 'html/DC/DC_WXZS/'

export default function knowledge(app: Application) {
  const roles = ['AZG', 'AZDZ', 'KF', 'ZJL']
  addMenu(
    app,
    '工程服务',
    { name: '知识库', url: `${menu}zsklist`, icon: 'knowledge.svg', roles, rank: 80 },
    { name: '维修助手', url: `${assistant}wxzslist`, icon: 'assistant.svg', roles, rank: 80 },
  )

  // Takes a table's prefix and returns the function that adds readable names to its rows. Entries
  // and requests can share it because their columns differ in the prefix alone, as ZSK_PPID and
  // ZSKBG_PPID do.
  const withNames = (table: string) => (row: Row) => ({
    ...row,
    FLMC: app.name('ZSKFL', 'ZSKFL_ID', row[`${table}_FL`], 'ZSKFL_FL'),
    PPMC: brandName(app, row[`${table}_PPID`]),
    CPXLMC: app.name('CPXL', 'CPXL_CPXLID', row[`${table}_CPXLID`], 'CPXL_CPXLMC'),
    KHMC: customerName(app, row[`${table}_KHID`]),
    WLMC: app.name('WL', 'WL_WLID', row[`${table}_WLID`], 'WL_MC'),
  })

  const entries = declare(app, 'DC_ZSK', {
    title: '知识',
    table: 'ZSK',
    key: 'ZSK_ID',
    id: 'ID',
    prefix: 'ZS',
    menu,
    filters: {
      WTMS: contains('ZSK_WTMS', 'ZSK_MC', 'ZSK_GZDM'),
      JJFA: contains('ZSK_JJFA'),
      WHSJB: from('ZSK_WHSJ'),
      WHSJE: until('ZSK_WHSJ'),
    },
    show: withNames('ZSK'),
    lines: { FJ: { table: 'ZSKFJ', parent: 'FJ_ZSKID' } },
  })

  // The process id under `approval` has to match the `id` given to `defineProcess` below, which
  // decides who approves and what happens at the end.
  const requests: Documents = declare(
    app,
    'DC_ZSKBG',
    {
      title: '知识库变更',
      table: 'ZSKBG',
      key: 'ZSKBG_ID',
      id: 'ID',
      prefix: 'ZB',
      menu,
      approval: { process: 'DC_ZSKBG', columns: ['ZSKBG_OFID', 'ZSKBG_OFINST'], summary: ({ ZSKBG_MC }) => ZSKBG_MC },
      show: withNames('ZSKBG'),
      // A request must point to an existing entry and carry a name. Stored are ZSKID and the
      // fields of `content`, the same list that approval copies back, so a new field belongs in
      // that list.
      save(head) {
        if (!entries.byKey(head.ZSKID)) refuse('知识不存在！')
        mustBeFilled(head, { MC: '知识名称' })
        return columns('ZSKBG_', `ZSKID ${content}`, head)
      },
    },
    'VIEW SAVE DEL',
  )
  defineProcess(app, {
    id: 'DC_ZSKBG',
    name: '知识库变更审批',
    view: 'DC/DC_ZSKBG/zskbgview',
    steps: [
      { id: '0010', name: '填写变更申请' },
      { id: '0020', name: '总经理审批', roles: ['ZJL'] },
    ],
    // A rejected request leaves the entry as it was. An approved one overwrites every `content`
    // field, for example ZSK_JJFA with ZSKBG_JJFA, not just those that differ. Of two approved
    // requests for one entry, the later approval therefore wins in all fields. The maintenance
    // date becomes the day of approval.
    ended(instance, approved) {
      if (!approved) return
      const request = requests.byInstance(instance)!
      const entry = entries.byKey(request.ZSKBG_ZSKID)!
      for (const name of content.split(' ')) entry[`ZSK_${name}`] = text(request[`ZSKBG_${name}`])
      entry.ZSK_WHSJ = day()
    },
  })

  defineFor(app, assistant, {
    DC_WXZSFL_RUN: () => app.table('WXZSFL'),
    // Matches the category exactly, without its subcategories: 111 gives two articles, while its
    // parent 11 gives none.
    DC_WXZS_RUN: ({ WXZSFL }) => app.table('WXZS').filter(({ WXZS_FL }) => WXZS_FL === text(WXZSFL)),
  })

  // Comes after the declarations and the process, because it creates its rows through `entries`
  // and `requests` and places requests at the steps 0010 and 0020.
  seed(app, entries, requests)
  seedArticles(app)
}
