/** What can't be undone looks dangerous wherever it is offered; its caption tells, so no page has to. */
export const isDangerous = (caption = '') => /^(删除|否决|作废|取消派工)/.test(caption)
