/** The demo’s posts with their likes and comments, and the head pictures of those who write there. */
import type { Application, Row } from '../../app'
import { day } from '../../dates'
import { demoOfficePhotos } from '../../photos'
import type { Scene } from '../../pictures'
import { idsOf, rowsFrom, turn } from '../../rows'
import { yesNo } from '../../values'

/** The oldest first. Comments stand between ";", each as "writer:text" or "writer>addressee:text". */
const posts = `
BOSS|同事圈今天开通了。工地上的好做法、门店里的好消息，都欢迎发上来。||MANAGER,SALES,XIEH,ZHENGK,FINANCE|MANAGER:以后晒单就在这里了
ZHENGK|分水器接管前一定先吹扫管路，今天又吹出一把水泥渣。|floorPipes|INSTALL,DINGQ|
CAILI|静安门店样板间重新布置好了，欢迎带客户来体验。|indoorUnit,boiler|MANAGER,DUY,YANGC|DUY:灯光调得真不错
FINANCE|本月报销单请在25日前提交，电子发票请附上原件。||HEMIN|FANGJ:出租车票还要贴吗？;FINANCE>FANGJ:纸质的照旧交到财务部
WUB|新到的壁挂炉已经入库，型号都核对过了。|cartons||
FANGJ|闵行门店周末团购会收了11个意向，感谢来支援的各位。||MANAGER,BOSS,SALES,CAILI|BOSS:干得好
GAOX|外机位只有六十公分，加了导风罩，运行半小时压力正常。|outdoorUnit,outdoorUnit|ZHENGK,JIANGT|
HEMIN|今天回访了26位客户，有三位点名表扬安装一队收工后打扫得干净。||ZHENGK,INSTALL,MAJ,XIEH|ZHENGK:应该的
DUY|大平层的风口尽量别对着沙发，这套改成侧送下回，客户很满意。|indoorUnit|SALES,QIUL|
LINF|虹桥晶典苑的标书交了，等消息。||MANAGER|
DINGQ|打压24小时不掉压，可以回填了。|floorPipes,floorPipes,receipt|ZHENGK|
XIEH|降温后报修明显增多，多数是系统压力不足，接电话时先请客户看一下压力表。||HEMIN,BOSS|
PANX|苏州园区门店第一套全屋舒适系统签约！|receipt|BOSS,MANAGER,QIANW,SALES|MANAGER:恭喜;PANX>MANAGER:谢谢李经理帮忙改方案
STORE|月底盘点，周五下午暂停发货，急件请提前说。||WUB|YANGC:收到
MAJ|老房改造，烟管绕了两个弯，坡度都量过了。|boiler|INSTALL|
TANGL|张江门店招导购两名，欢迎推荐。|||
YANGC|客户问得最多的还是一个冬天烧多少气，我整理了一张对照表，需要的找我。||SALES,CAILI,FANGJ,HUANGL|CAILI:给我一份;HUANGL:我也要
JIANGT|吊顶封板前的隐蔽验收，检修口都留好了。|indoorUnit,indoorUnit,indoorUnit,outdoorUnit|GAOX,DUY|
SALES|三年前的老客户又介绍了邻居过来。售后做好了，单子自己会上门。||MANAGER,XIEH,BOSS|XIEH:这话要贴在客服部墙上
QIUL|新的户型方案库整理完了，常见的三房、四房都有。||DUY,HUANGL|
MANAGER|本周零售中心签约18单，徐汇门店暂列第一。下周一早会请各店带上未成交客户的清单。||BOSS,SALES,CAILI,FANGJ,YANGC|
STORE|今天到货两车，空调内机和新风主机都齐了，之前等货的订单可以安排配送。|cartons,cartons|SALES,LINF|SALES:太好了，湖畔天城那单明天送;STORE>SALES:给你排在上午第一车
BOSS|旺季大家辛苦了。进度再紧，安全带和燃气检漏一样都不能省。||ZHENGK,GAOX,MANAGER,INSTALL|
INSTALL|翠湖天地的地暖今天完工，管距均匀，壁挂炉一次点火成功，业主当场签了验收单。|floorPipes,boiler,receipt|SALES,ZHENGK,MANAGER,HEMIN|SALES:客户刚来电话夸你们了;INSTALL>SALES:图纸交底清楚，我们才干得顺`

/**
 * There are fewer colours than writers, so they repeat: the seventh writer has the first colour
 * again.
 */
const colours = ['#2f7fd1', '#1f9a73', '#d9822b', '#7a62c9', '#d0566b', '#2596a8']

/** A head picture that shows the name. */
function giveHead(app: Application, user: Row, colour: string) {
  // Only the last two characters of the name are drawn, which keeps a longer name inside the
  // picture. The text is centred on x = 48, the middle of the 96 wide box.
  const name = `<text x="48" y="59" fill="#fff" font-size="31" font-family="sans-serif" text-anchor="middle">${user.USRNAME.slice(-2)}</text>`
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96"><rect width="96" height="96" fill="${colour}"/>${name}</svg>`
  // The same text is the user's picture address and the key in `app.files`, so the two have to
  // change together.
  user.HEADIMGURL = `head/${user.USRID}.svg`
  app.files.set(user.HEADIMGURL, { type: 'image/svg+xml', bytes: Buffer.from(picture) })
}

/**
 * Ids are drawn while going through the posts from the oldest to the newest, so a higher id means
 * a later post. The list of the feed goes by id and depends on that order.
 */
export function seed(app: Application) {
  const [stored, comments] = [app.seed('TSQ'), app.seed('TSQPL')]
  const rows = rowsFrom('author content scenes likes talk', posts)
  rows.forEach(({ author, content, scenes, likes, talk }, index) => {
    const TSQ_ID = app.next('TSQ')
    // Two posts fall on each day. With 24 rows, indexes 0 and 1 are 12 days old and indexes 22 and
    // 23 are from yesterday, the earlier time always first. This needs an even number of posts;
    // with an odd one the pairs would shift and times would run backwards within a day. The last
    // post but one is pinned.
    stored.push({
      TSQ_ID,
      TSQ_CJRID: author,
      TSQ_CJSJ: `${day(Math.floor((index - rows.length) / 2))} ${turn(['09:42', '17:26', '11:05', '18:10'], index)}:00`,
      TSQ_ZT: content,
      TSQ_TP: demoOfficePhotos(app, 'TSQ', idsOf(scenes) as Scene[]),
      TSQ_ZDBZ: yesNo(index === rows.length - 2),
      likes: idsOf(likes),
      collectors: scenes.includes('indoorUnit') ? ['SALES'] : [],
    })
    // Splitting an empty text would still give one empty entry, which the pattern below cannot
    // match, so posts without talk get an empty list.
    for (const [position, comment] of (talk ? talk.split(';') : []).entries()) {
      // "FINANCE>FANGJ:text" gives writer, addressee and text. In "MANAGER:text" the first group
      // takes the whole name and the addressee stays empty. The text itself may contain further
      // colons, but no ";" or "|", since those separate comments and columns.
      const [, TSQPL_FROMID, TSQPL_TOID, TSQPL_NR] = /^(\w+)>?(\w*):(.*)$/.exec(comment)!
      comments.push({ TSQPL_TSQID: TSQ_ID, TSQPL_XH: String(position + 1), TSQPL_FROMID, TSQPL_TOID, TSQPL_NR })
    }
  })
  // A user with several posts gets one picture, and the order of first posts decides the colour.
  // Users who only like or comment get none here.
  const authors = new Set(rows.map(({ author }) => author))
  ;[...authors].forEach((id, index) => giveHead(app, app.user(id), turn(colours, index)))
}
