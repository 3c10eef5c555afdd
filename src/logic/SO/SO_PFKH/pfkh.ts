/** The distribution customer. */
import { ask } from '../../ask'

export const customerTypes: Record<string, string> = { N: '内部客户', G: '国内客户', W: '国外客户' }
/**
 * Undefined after a refusal or a failure, which `ask` has already shown.
 */
export const categories = () => ask('SO_PFKH_SELKHFL')
