/** The catalogue's categories with their pictures, and what the installers have ordered so far. */
import type { Application } from '../../app'
import type { Documents } from '../../declare'
import { photoList } from '../../photos'
import { demoPicture } from '../../pictures'
import { rowsFrom } from '../../rows'

/** id | name | the beginning of its materials' ids | picture. Each level adds two digits to its parent's id. */
const categories = `
10|地暖辅材
1010|地暖管|PE.|coil
1020|分水器
102010|4 至 8 路|FS.QQ|manifold
102020|进口系列|FS.BC|manifold
1030|保温板|FY.|boards
20|空调辅材
2010|铜管|TG.|copperCoil
2020|保温管|BW.|sleeves
30|水路辅材
3010|管材阀门
301010|冷热水管|PP.|pipes
301020|黄铜球阀|QF.|valve
40|控制器
4010|温控器|WK.|thermostat`

export function seed(app: Application, notes: Documents) {
  app.seed(
    'APPFCFL',
    rowsFrom('id name materials scene', categories).map(({ id, name, materials, scene }) => {
      const url = scene ? `FCFL/${scene}.png` : ''
      if (scene) app.files.set(url, demoPicture(scene, 2))
      for (const material of app.table('WL'))
        if (materials && material.WL_WLID.startsWith(materials))
          Object.assign(material, { WL_APPFCFLID: id, WL_TPLJ: photoList([{ url }]) })
      return { APPFCFL_ID: id, APPFCFL_MC: name, APPFCFL_SX: 'DZX'[id.length / 2 - 1], APPFCFL_SJID: id.slice(0, -2), APPFCFL_TPLJ: url }
    }),
  )

  const submitted = notes.all().slice(1)
  app.seed(
    'FCGWC',
    submitted.flatMap((note) =>
      notes.linesOf(note).map((line) => ({
        FCGWC_ID: app.next('FCGWC', 6),
        FCGWC_WLID: line.SOTHMX_WLID,
        FCGWC_SL: line.SOTHMX_YFSL,
        FCGWC_THDID: note.SOTH_THDID,
        FCGWC_CJRID: note.SOTH_CJRID,
      })),
    ),
  )
}
