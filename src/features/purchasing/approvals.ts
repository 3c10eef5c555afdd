/** Purchase documents are written elsewhere; here they are read and approved. */
import { useDocument } from '@/kit'

/** Member and column of the key, the workflow, and the columns of its id and instance. */
const kinds = {
  order: ['POID', 'PO_POID', 'CG_POWH', 'PO_WFID', 'PO_WFINST'],
  installationContract: ['HTID', 'AZHT_HTID', 'PO_AZHT', 'AZHT_OFID', 'AZHT_OFINST'],
  purchaseContract: ['HTID', 'HTXX_HTID', 'HTGL_HTXX', 'HTXX_WFID', 'HTXX_WFINST'],
  payment: ['FYDJID', 'FYDJ_ID', 'PO_CGFKZB', 'FYDJ_WFID', 'FYDJ_WFINST'],
}

export function useApproval(kind: keyof typeof kinds, view: string) {
  const [member, column, id, process, instance] = kinds[kind]
  return useDocument({
    view,
    key: [member, member, column],
    workflow: { id, columns: [process, instance], attachments: true, noInstance: 0 },
  })
}
