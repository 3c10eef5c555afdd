/*
 * Takes pictures of an installer's task page at two screen widths, with a made-up timeline in it.
 * The browser's `network.send` is replaced before the page is opened, so that the changed reply is
 * already in place when the page asks for its data.
 */
import { start } from '../e2e/client'
const client = await start({ sources: true })
const phone = await client.phone('INSTALL')
const open = (path: string, extras: string) =>
  phone.evaluate(`import('/src/platform/windows.ts').then(({ openWindow }) => void openWindow(${JSON.stringify(path)}, ${extras}))`)
// Passes every request on and changes only the reply to DC_MYWORKNEW_VIEW: its second row gets
// five entries, of which the first two carry a picture and the fourth has a long name.
await phone.evaluate(`import('/src/platform/http.ts').then(({ network }) => {
  const { send } = network
  network.send = async (request) => {
    const reply = await send(request)
    if (request.body.get('APINAME') !== 'DC_MYWORKNEW_VIEW') return reply
    const rows = JSON.parse(reply.text)
    const names = ['进场交底', '管线预埋', '隐蔽验收', '地暖分集水器安装及打压测试验收与交接', '打压']
    rows[1].IMG = names.map((GCRWDJD_XTJDMC, i) => ({ GCRWDJD_RWDJDID: String(i), GCRWDJD_XTJDMC, GCRWDJD_PXXH: [0,1,1,2,2][i], GCRWDJD_IMAGE: i < 2 ? '{"retData":[{"url":"a.jpg"}]}' : '' }))
    return { ...reply, text: JSON.stringify(rows) }
  }
})`)
for (const [w, h] of [
  [390, 844],
  [320, 568],
]) {
  await phone.setViewportSize({ width: w, height: h })
  await open(
    'html/DC/DC_MYWORKNEW/myworkview',
    `await (await import('/src/testing/openings.ts')).extrasOf('html/DC/DC_MYWORKNEW/myworkview')`.replace(/^/, ''),
  ).catch(() => {})
  await phone.evaluate(
    `import('/src/platform/windows.ts').then(async ({ openWindow }) => void openWindow('html/DC/DC_MYWORKNEW/myworkview', await (await import('/src/testing/openings.ts')).extrasOf('html/DC/DC_MYWORKNEW/myworkview')))`,
  )
  await phone.waitForTimeout(2500)
  await phone.screenshot({ path: `/tmp/tasks/timeline-${w}.png`, scale: 'css' })
}
await client.stop()
process.exit()
