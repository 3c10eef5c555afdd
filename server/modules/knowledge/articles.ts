/** The repair assistant's categories and articles. */
import type { Application } from '../../app'
import { demoPicture, type Scene } from '../../pictures'
import { rowsFrom } from '../../rows'

/**
 * Each row is id, parent id, leaf flag, name and scene, and parent 0 marks a top category. Rows
 * flagged Y have no children here, and they are the ones that the first column of `articles`
 * points to.
 */
const categories = `
1|0|N|采暖系统|boiler
11|1|N|燃气壁挂炉|boiler
111|11|Y|点火与燃烧|
112|11|Y|水压与循环|
12|1|Y|地暖|floorPipes
2|0|N|中央空调|outdoorUnit
21|2|Y|室外机|outdoorUnit
22|2|Y|室内机|indoorUnit
3|0|Y|新风与净水|cartons`

/** Each sentence of `steps` is one of them. */
const articles = `
111|点不着火怎么查|boiler|按“气、电、风”的顺序排查。|确认燃气阀已开，灶具能正常燃烧。听风机是否启动，检查烟管有无堵塞。断电后清洁点火针和感应针。测量燃气动压。|闻到燃气味时立即关阀开窗，不要开关任何电器。
111|点着后几秒就熄火||多数是主板没有检测到火焰。|检查插座的零火线和接地。清除感应针上的积碳。检查感应线有无破损。|燃气阀只能由持证人员调整。
112|水压反复下降|boiler|冷态水压应在1.0至1.5bar之间。|观察加热时压力是否升到3bar并从安全阀排水。如果是，给膨胀水箱补气或更换。如果不是，关闭采暖阀门，分段保压查漏。|补水后务必关紧补水阀。
12|地暖不热的排查顺序|floorPipes|首次供暖需要一两天才能热透，应逐步升温。|确认温控器有输出、执行器已打开。逐路排气。清洗过滤器。调节各回路流量，使供回水温差不超过10℃。|供水温度宜为35至45℃，不应超过60℃。
21|制冷效果差|outdoorUnit|先排除散热问题，再怀疑冷媒。|检查外机出风是否回流。清洗冷凝器。测量运行压力和电流。接头有油迹时检漏，修复后抽真空并称重加注。|拆开电控盒前应断电十分钟，等电容放电。
21|冬季制热时外机冒白汽||这是除霜时的正常现象，一般十分钟内结束。|向客户说明除霜期间内机会暂停送风。检查底盘排水孔是否冻堵。霜层长期化不净时检查盘管温度传感器。|不要用硬物敲冰。
22|出风口滴水|indoorUnit|先分清是凝露还是排水不畅。|风口表面结露时，关好门窗并调高风速。接水盘积水时，疏通排水管并检查坡度。管路外壁出水时，补齐保温。|处理后灌水试验，再封检修口。
3|滤网和滤芯的保养||风量或水量变小，多半是到了保养的时候。|新风初效滤网每一至三个月清洗。高效滤网每六至十二个月更换。前置过滤器每月冲洗。软水机按用量补盐。|更换后复位保养提醒。`

export function seedArticles(app: Application) {
  // Stores the scene's picture and hands back its path relative to the upload folder. The article
  // markup puts `/uploadfile/` in front of it. A scene used twice is stored under the same path
  // again.
  function picture(scene: Scene) {
    app.files.set(`WXZS/${scene}.png`, demoPicture(scene))
    return `WXZS/${scene}.png`
  }
  // `scene` is taken out of the row, so a category keeps the path of its picture. Without a scene,
  // WXZSFL_SLT stays empty and no picture is stored.
  app.seed(
    'WXZSFL',
    rowsFrom('WXZSFL_ID WXZSFL_SJID WXZSFL_MJBZ WXZSFL_FLMC scene', categories).map(({ scene, ...category }) => ({
      ...category,
      WXZSFL_SLT: scene && picture(scene),
    })),
  )
  // Ids follow the position in the list, so an article inserted in the middle renumbers those
  // after it. The steps are wrapped sentence by sentence at each "。", so the first article gets
  // four list items. Text after the last "。" would stay outside the items.
  app.seed(
    'WXZS',
    rowsFrom('WXZS_FL WXZS_BT scene lead steps warning', articles).map(({ scene, lead, steps, warning, ...article }, index) => ({
      ...article,
      WXZS_ID: String(index + 1),
      WXZS_XQ: [
        `<p>${lead}</p>`,
        scene && `<p><img src="/uploadfile/${picture(scene)}" width="550" height="400"></p>`,
        `<ol>${steps.replace(/[^。]+。/g, '<li>$&</li>')}</ol>`,
        `<p><strong>注意：</strong>${warning}</p>`,
      ].join(''),
    })),
  )
}
