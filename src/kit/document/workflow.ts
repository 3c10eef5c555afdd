/** The workflow bar of a document's page. */
import { h } from 'vue'
import type { Row } from '@/logic/values'
import type { Page } from '../page/page'
import WorkflowBar from './WorkflowBar.vue'

export function useWorkflow(page: Page) {
  return {
    /** Shows the bar, or renews it. `fjbz` "Y" offers attachments; `param` goes to the submit page. */
    InitWorkFlow(WFID: string, WFINST: string, fjbz = 'N', param: Row = {}) {
      page.on('pagereload', page.reload)
      page.window.subject = `${WFID} ${WFINST}`
      page.window.bar.value = () => h(WorkflowBar, { workflow: WFID, instance: WFINST, attachments: fjbz === 'Y', param })
    },
    /** Makes the generic workflow view load anew when it opened this page. */
    RefreshWFView() {
      if (page.window.opener?.path === 'html/wf/wfview') page.tell('pagereload')
    },
  }
}
