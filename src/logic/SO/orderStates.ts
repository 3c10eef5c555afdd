/** States of a sales order, by code. */
export const orderStates: Record<string, string> = { I: '初始', F: '确认', V: '作废' }
