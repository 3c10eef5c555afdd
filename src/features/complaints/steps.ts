/** The steps in which a complaint is handled. A step's code also names its page, its operation and its column. */
export const handlingSteps = { CLFA: '处理方案', CLJG: '完工措施反馈', GSCS: '改善措施' }
