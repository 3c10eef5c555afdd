/** The captions of a project's codes. */

export const projectLevels: Record<string, string> = { ZB: '一级', JZ: '二级', PT: '三级' }
export const contractingTypes: Record<string, string> = { Z: '自有', F: '分包' }
