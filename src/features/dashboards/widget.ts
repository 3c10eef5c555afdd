/** A widget is a card of measures. Each measure is one question to the server and one component that shows the answer. */
import type { Component } from 'vue'
import type { Row } from '@/logic/values'
import { Chart, type Drawing } from '@/kit'

export interface Measure {
  operation: string
  /** Sent as the list `CON`. */
  conditions?: Row
  view: Component
  /** The view's properties from the start. */
  start?: Row
  /** Its further properties for a reply's rows; with none it keeps what it showed. */
  shows: (rows: Row[]) => Row | undefined
}

export interface Widget {
  measures: Measure[]
  /** So many measures stand side by side. */
  columns?: number
  /** The user may switch between this month and the last. */
  monthly?: boolean
}

/** By the ids of their menu rows. */
export type Widgets = Record<number, Widget>

export function chart(operation: string, height: number, draw: (rows: Row[]) => Drawing | undefined, conditions?: Row): Measure {
  function shows(rows: Row[]) {
    const drawing = draw(rows)
    return drawing && { drawing }
  }
  return { operation, conditions, view: Chart, start: { height }, shows }
}

export const column = (rows: Row[], member: string) => rows.map((row) => row[member])
