/** The attachments of the demo world: a floor plan and a note on some of its tasks. */
import type { Application } from '../../app'
import { tasks } from '../../workflow'
import { attach } from './store'

const floorPlan = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 300" font-family="sans-serif" font-size="15" fill="#33465c">
<rect width="400" height="300" fill="#f7f4ec"/>
<path d="M40 40H360V260H40ZM200 40V150M40 150H240M280 150H360M200 190V260" fill="none" stroke="#33465c" stroke-width="6"/>
<path d="M60 170H180V240H80V190H160V220H100" fill="none" stroke="#c8352b" stroke-width="2"/>
<text x="95" y="100">主卧</text><text x="260" y="100">次卧</text><text x="270" y="215">客厅</text><text x="104" y="212">餐厅</text>
</svg>`
const requirements =
  '客户需求说明\r\n\r\n1. 主机放置在北阳台，外机架加装减震垫。\r\n2. 地暖分集水器装在厨房水槽柜内。\r\n3. 周末可以施工，噪声作业请避开午休时间。\r\n'

export function seedAttachments(app: Application) {
  app.seed('FJ')
  // The remainder picks the second of every four tasks: indexes 1, 5, 9 and so on.
  for (const { process: WFID, instance: WFINST, started, creator } of tasks(app).filter((_, index) => index % 4 === 1)) {
    // Naming only the process and the instance makes setOf choose the workflow set. The task's
    // creator counts as the uploader, who is the only one allowed to delete the file, and the
    // upload time is the start of the task.
    const add = (name: string, type: string, content: string) =>
      attach(app, { WFID, WFINST }, name, { type, bytes: Buffer.from(content) }, creator, started)
    // The name ends in .png but the content is SVG, so the type has to be given explicitly. As it
    // begins with image/, attach also stores the file under thumb; the text file below gets no
    // thumbnail.
    add('户型图.png', 'image/svg+xml', floorPlan)
    add('客户需求说明.txt', 'text/plain; charset=utf-8', requirements)
  }
}
