/** Thousands of believable rows without chance: every value follows from the row's number. */
import type { Application, Row } from '../../../app'
import { turn } from '../../../rows'
import { end, startProcess } from '../../../workflow'

/** The history reaches back to the first of this month a year ago, on any day. */
export const historyDays = 400

/** Gives one row its choices, one after the other. */
export function variety(series: number, index: number) {
  let state = series * 1_000_003 + index * 7919
  function below(limit: number) {
    state = (state + 0x9e3779b9) | 0
    let mixed = Math.imul(state ^ (state >>> 16), 0x85ebca6b)
    mixed = Math.imul(mixed ^ (mixed >>> 13), 0xc2b2ae35)
    return ((mixed ^ (mixed >>> 16)) >>> 0) % limit
  }
  const among = <T>(list: T[]) => list[below(list.length)]
  const digits = (count: number) => String(below(10 ** count)).padStart(count, '0')
  return {
    below,
    among,
    /** Earlier entries come more often, so that rankings have a top. */
    favouring: <T>(list: T[]) => list[Math.min(below(list.length), below(list.length * 2))],
    often: (percent: number) => below(100) < percent,
    person: () => among(families) + among(givenNames),
    mobile: () => among(['136', '138', '139', '158', '186']) + digits(8),
    plate: () => `沪${among([...'ABDEF'])}${among([...'KMNRT'])}${digits(4)}`,
    colour: () => among(['珍珠白', '曜石黑', '星空灰', '月光银', '深海蓝', '烈焰红']),
    vin: () => `L${among(['FV3A', 'SVCH', 'SGUA', 'VGBM', 'HGCV'])}${digits(3)}${among([...'KPR'])}${series}${String(1_000_000 + index)}`,
  }
}
const families = [...'王李张刘陈杨赵黄周吴徐孙胡朱高林何郭马罗顾陆沈金']
const givenNames = '伟 芳 敏 静 磊 勇 杰 涛 建华 文博 雨桐 子轩 思远 晓东 佳怡 志强 婷婷 海燕 俊杰 慧敏'.split(' ')

/** Where the newest documents of a kind stand; all older ones are approved. */
const newestSteps = ['0020', '0020', end, '0010', '0020', end, '0020', end, end, '0020', '0010', end]
export const stepAt = (index: number) => newestSteps[index] ?? end
const withTask = 20

/** Starts the tasks of a kind's newest documents, and gives the instance of any document by its number. */
export function startNewest(
  app: Application,
  process: string,
  describe: (index: number) => { title: string; summary: string; daysAgo: number },
) {
  const instances: string[] = []
  for (let index = withTask - 1; index >= 0; index--)
    instances[index] = startProcess(app, process, writerAt(app, stepAt(index)), { ...describe(index), step: stepAt(index) })
  return (index: number) => instances[index] ?? '0'
}
/** What is still being written is the manager's own; the rest comes from the clerk. */
export const writerAt = (app: Application, step: string) => app.user(step === '0010' ? 'CAR' : 'LUOY')

/** Three for each store. */
const consultants = (
  '孙浩 罗颖 袁飞 蒋欣 韩冬 曹阳 邵琪 彭亮 范晨 姚娟 谭凯 贺敏 崔宁 钟磊 任洁 田野 夏天 石蕾 ' +
  '廖俊 邹倩 熊伟 秦岚 侯杰 孟瑶 龙翔 段菲 雷鸣 汤敏 尹航 黎雪 易峰 常悦 武斌 乔娜 赖明 龚璐'
).split(' ')
export const consultantOf = (store: number, choice: number) => turn(consultants, store * 3 + (choice % 3))

export const rowsUpTo = (count: number, row: (index: number) => Row) => Array.from({ length: count }, (_, index) => row(index))
