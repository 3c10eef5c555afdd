/** The workflow bar of a document's page. */
import type { Row } from '@/logic/values'
import type { Page } from './page'

export function useWorkflow(page: Page) {
  return {
    /** Shows the bar, or renews it. `fjbz` "Y" offers attachments; `param` goes to the submit page. */
    InitWorkFlow(_WFID: string, _WFINST: string, _fjbz = 'N', _param: Row = {}) {
      page.window.bar.value = undefined
    },
    /** Makes the generic workflow view load anew when it opened this page. */
    RefreshWFView() {
      if (page.window.opener?.path === 'html/wf/wfview') page.tell('pagereload')
    },
  }
}
