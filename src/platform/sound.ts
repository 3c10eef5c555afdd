/** Outside a tap, as after a scan, Safari plays only on a player that a tap has loaded. So all sounds share one. */
const player = typeof Audio === 'undefined' ? undefined : new Audio()
// While a sound plays or is fetched, loading would break it off.
if (player) addEventListener('click', () => player.paused && player.load(), { once: true, capture: true })
let end = () => {}

/** Plays one of the application's sound files, in place of one that still sounds. It settles when the sound is over, and fails with the reason. */
function play(file: string) {
  end()
  return new Promise<void>((resolve, reject) => {
    end = resolve
    player!.onended = () => resolve()
    player!.onerror = () => reject(new Error(player!.error?.message))
    player!.src = file
    player!.play().catch(reject)
  })
}

/** Without `play` the device has no sound. Tests put their own in place. */
export const speaker: { play?: typeof play } = { play: player && play }
