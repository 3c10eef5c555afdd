/** Attachments of records and of workflow instances: pictures with their thumbnails, and other files. */
import { now, refuse, type Application, type Row } from '../../app'
import { tasks } from '../../workflow'

const keys = ['SJB', 'UID', 'WFID', 'WFINST']
const text = (value: unknown) => String(value ?? '')

const floorPlan = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 300" font-family="sans-serif" font-size="15" fill="#33465c">
<rect width="400" height="300" fill="#f7f4ec"/>
<path d="M40 40H360V260H40ZM200 40V150M40 150H240M280 150H360M200 190V260" fill="none" stroke="#33465c" stroke-width="6"/>
<path d="M60 170H180V240H80V190H160V220H100" fill="none" stroke="#c8352b" stroke-width="2"/>
<text x="95" y="100">主卧</text><text x="260" y="100">次卧</text><text x="270" y="215">客厅</text><text x="104" y="212">餐厅</text>
</svg>`
const requirements =
  '客户需求说明\r\n\r\n1. 主机放置在北阳台，外机架加装减震垫。\r\n2. 地暖分集水器装在厨房水槽柜内。\r\n3. 周末可以施工，噪声作业请避开午休时间。\r\n'

export const needs = ['orders']

export default function attachments(app: Application) {
  const rows = app.table('FJ')

  /** The set that a request names: by table and key, or by workflow instance. */
  function setOf(members: Row) {
    if (['UID', 'WFINST'].every((key) => ['', '0'].includes(text(members[key])))) refuse('附件无效或无附件')
    return Object.fromEntries(keys.map((key) => [key, text(members[key])]))
  }
  const inSet = (members: Row) => {
    const set = setOf(members)
    return rows.filter((row) => keys.every((key) => row[key] === set[key]))
  }

  /** Each attachment has a folder of its own, so that equal names don't meet. */
  function add(members: Row, file: { name: string; type: string; bytes: Buffer }, stored = now()) {
    const set = setOf(members)
    const folder = `FJ${app.next('attachment-folder', 6)}`
    const name = file.name.replace(/[\\/]/g, '_')
    app.files.set(`${folder}/${name}`, file)
    if (file.type.startsWith('image/')) app.files.set(`${folder}/thumb/${name}`, file)
    const number = app.next(`attachment-${Object.values(set)}`)
    rows.push({ ...set, XH: number, NAME: name, PATH: `${folder}\\${name}`, WHSJ: stored, DEL: 'N' })
  }

  app.define({
    DLG_FJ_VIEW: (members) => inSet(members).map(({ XH, NAME, PATH, WHSJ, DEL }) => ({ XH, NAME, PATH, WHSJ, DEL })),
    DLG_FJ_DEL(members) {
      if (members.SJB === 'KH') refuse('客户附件不允许删除！')
      const row = inSet(members).find(({ XH }) => XH === text(members.FJXH)) ?? refuse('附件不存在或已删除！')
      rows.splice(rows.indexOf(row), 1)
    },
    SAVEFJ(members, { files }) {
      if (!files.length) refuse('没有收到文件！')
      files.forEach((file) => add(members, file))
    },
  })

  for (const { process: WFID, instance: WFINST, started } of tasks(app).filter((_, index) => index % 4 === 1)) {
    add({ WFID, WFINST }, { name: '户型图.png', type: 'image/svg+xml', bytes: Buffer.from(floorPlan) }, started)
    add({ WFID, WFINST }, { name: '客户需求说明.txt', type: 'text/plain; charset=utf-8', bytes: Buffer.from(requirements) }, started)
  }
}
