/** Each journey that imports this gets a fresh server and browser, and fails when one of its pages has had an error. */
import { afterEach, beforeEach, expect } from 'vitest'
import { start } from './client'

export let client: Awaited<ReturnType<typeof start>>
/** A journey that causes an error on purpose takes it out. */
export const pageErrors: string[] = []

beforeEach(async () => void (client = await start({ onError: (text) => void pageErrors.push(text) })))
afterEach(async () => {
  const errors = [...pageErrors]
  await client.stop()
  pageErrors.length = 0
  expect(errors).toEqual([])
})
