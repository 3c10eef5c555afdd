import type { Openings } from '../openings'

const stored = { PASS_JD: '121.4425', PASS_WD: '31.1912', PASS_DZ: '上海市徐汇区天钥桥路188弄翠湖天地' }

export default {
  'html/pub/selnearposition': { extras: stored },
} satisfies Openings
