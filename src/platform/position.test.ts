/*
 * Checks `locate` with a stubbed geolocation: a found position comes back converted, a refused one
 * as undefined and not as a rejection.
 */
import { expect, test, vi } from 'vitest'
import { locate } from './position'

test('the device’s position is given as Chinese maps count; a refused one is none', async () => {
  const getCurrentPosition = vi.fn((found, _refused) => found({ coords: { latitude: 39.90734, longitude: 116.39089 } }))
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition } })
  const { latitude, longitude } = (await locate())!
  // Unconverted, the same point would read 39.907 and 116.391.
  expect([latitude.toFixed(3), longitude.toFixed(3)]).toEqual(['39.909', '116.397'])
  getCurrentPosition.mockImplementation((_found, refused) => refused())
  expect(await locate()).toBeUndefined()
  vi.unstubAllGlobals()
})
