/** What the lists and views of both editions share. */
import { computed } from 'vue'
import { textOf, type Row } from '@/logic/values'
import { copyAddress, isVideo, storedPhotos, useDocument, type Fact } from '@/kit'

export const sources = { 1: '分销商', 2: '客户', 3: '公司内部', 4: '其他' }

/** The client edition's states: a work order tells more than the stored code. */
export function handlingState({ GCBX_CLZT, GCWBD }: Row) {
  // The order counts: Y and S are settled before the work order is looked at. S with RW1 reads
  // 受理中, but N with RW1 reads 维保派工中.
  if (GCBX_CLZT === 'Y') return '已处理'
  if (GCBX_CLZT === 'S') return '受理中'
  return textOf(GCWBD) ? '维保派工中' : '未处理'
}

export const handling: Fact[] = [
  ['处理日期', 'GCBX_CLRQ'],
  ['处理人', 'GCBX_CLR'],
  ['处理意见', 'GCBX_CLYJ', 'wide'],
]

export function useRepairView(view: string) {
  const request = useDocument({
    view,
    shape: 'con',
    key: ['ID', 'GCBXID', 'GCBX_ID'],
    workflow: { id: 'DC_GCBX', columns: ['GCBX_OFID', 'GCBX_OFINST'], optional: true },
  })

  // The address is read when the copy button is pressed, not when the facts are built, so it is
  // that of the request then shown.
  const customer: Fact[] = [
    ['报修日期', 'GCBX_RQ'],
    ['客户名称', 'GCBX_KHMC'],
    ['客户地址', 'GCBX_KHDZ', undefined, { icon: 'copy', label: '复制客户地址', run: () => copyAddress(request.row.GCBX_KHDZ) }],
    ['联系方式', 'GCBX_LXFS', 'phone'],
  ]
  // A video gets a fixed picture as its thumbnail, in a copy that keeps `full`. `map` has made a
  // new array, so `reverse` doesn't disturb the stored order.
  const photos = computed(() =>
    storedPhotos(request.row.GCBX_IMAGE)
      .map((shown) => (isVideo(shown.full) ? { ...shown, thumb: 'img/main/default.png' } : shown))
      .reverse(),
  )
  return { request, customer, photos }
}
