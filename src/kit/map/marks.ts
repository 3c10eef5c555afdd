/** What pages put on a map. */
import type { Position } from '@/platform/position'

export interface Viewport {
  centre: Position
  zoom: number
}
export interface Mark {
  point: Position
  /** The lines of its bubble. */
  lines: string[]
  /** Stands below the mark. */
  label?: string
  /** 19 by 31 pixels, with the tip at the bottom. */
  picture?: string
}
