/** Keeping the communities. Their list also serves the picker, and stands with the customers' look-ups. */
import { refuse, type Application } from '../../app'
import { declare } from '../../declare'
import { regionName } from '../../names'
import { columns, mustBeFilled, text } from '../../values'

export function defineCommunities(app: Application) {
  declare(
    app,
    'SO_XQWH',
    {
      title: '小区',
      table: 'U_XQWH',
      key: 'U_XQWH_ID',
      id: 'ID',
      prefix: 'XQ',
      menu: 'SO/SO_XQWH/',
      show: (row) => ({ ...row, KHDQ_DQMC: regionName(app, row.U_XQWH_KHDQ) }),
      // Both customer addresses and prospects point at communities, so both are searched. The
      // message is the result when a reference is found.
      inUse: ({ U_XQWH_ID: id }) =>
        (app.find('U_KHDZ', 'U_KHDZ_XQ', id) ?? app.find('ZXXQXX', 'ZXXQXX_XQ', id)) && '该小区已被客户地址使用，不允许删除！',
      save(head, _members, _caller, stored) {
        mustBeFilled(head, { MC: '小区名称' })
        if (!regionName(app, head.KHDQ)) refuse('所属地区不允许为空！')
        // Leaving out the stored row lets a community be saved under its own name. Names are
        // compared as text, and a namesake is allowed in another region.
        const namesakes = app.table('U_XQWH').filter((row) => row !== stored && text(row.U_XQWH_MC) === text(head.MC))
        if (namesakes.some(({ U_XQWH_KHDQ }) => U_XQWH_KHDQ === head.KHDQ)) refuse('该地区已有同名小区！')
        // TYBZ is not taken from the request: an edit keeps the stored value and a new community
        // starts with N.
        return { ...columns('U_XQWH_', 'MC KHDQ DZ ZJFBZ', head), U_XQWH_TYBZ: stored?.U_XQWH_TYBZ ?? 'N' }
      },
    },
    'VIEW SAVE DEL',
  )
}
