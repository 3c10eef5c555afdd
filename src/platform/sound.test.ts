/*
 * Begins a sound, then sends a click, which must not load the shared player again.
 */
import { expect, test, vi } from 'vitest'
import { speaker } from './sound'

test('the first tap does not break off a sound that has begun', () => {
  const load = vi.spyOn(HTMLMediaElement.prototype, 'load')
  void speaker.play!('audio/djx.mp3')
  dispatchEvent(new Event('click'))
  expect(load).not.toHaveBeenCalled()
})
