/** The lines of an expense claim of the second version. */
import { membersOf, type Line } from '../../lines'
import { textOf, type Row } from '../../values'

/**
 * A line for an item not yet claimed: the amount starts at "0", and there is no `XH` yet, which a
 * stored line brings along.
 */
export const itemLine = (item: Row): Row => ({
  FYXMID: item.FYXM_FYXMID,
  XMMC: textOf(item.FYXM_FYXMMC),
  LXID: item.BXDDY_BXDID,
  LXMC: item.BXDDY_BXDMC,
  YBFYJE: '0',
})

/**
 * `BM_MC` and `CDWLDWMC` count only beside a filled `CDBM` or `CDWLDW`; without the code the name
 * stays empty too.
 */
export const storedLine = (row: Row): Line => ({
  XH: row.FYBXDMX_XH,
  FYXMID: row.FYBXDMX_FYXMID,
  XMMC: textOf(row.FYXM_FYXMMC),
  LXID: row.FYBXDMX_LXID,
  LXMC: row.BXDDY_BMMC,
  YBFYJE: row.FYBXDMX_YBFYJE,
  FFYRQ: row.FFYRQ,
  LFYRQ: row.LFYRQ,
  CDBM: textOf(row.FYBXDMX_CDBM),
  CDBMMC: textOf(row.FYBXDMX_CDBM) && textOf(row.BM_MC),
  CDWLDW: textOf(row.FYBXDMX_CDWLDW),
  CDWLDWMC: textOf(row.FYBXDMX_CDWLDW) && textOf(row.CDWLDWMC),
  SOID: row.FYBXDMX_SOID,
  BZ: row.FYBXDMX_BZ,
})

/**
 * The names shown beside the ids, such as `XMMC` and `CDBMMC`, are left out.
 */
export const savedLine = (line: Line) => membersOf(line, 'XH FYXMID FFYRQ LFYRQ YBFYJE CDBM CDWLDW SOID LXID BZ')
