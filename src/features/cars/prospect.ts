import type { Row } from '@/logic/values'
import type { Page } from '@/kit'

/** The view hands its editors its whole reply. */
export const handedProspect = (page: Page): Row => page.extras.KHYX?.[1] ?? {}
