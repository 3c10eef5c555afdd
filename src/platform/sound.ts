/** Plays one of the application's sound files. It settles when the sound is over, and fails with the reason. */
function play(file: string) {
  return new Promise<void>((resolve, reject) => {
    const audio = new Audio(file)
    audio.addEventListener('ended', () => resolve())
    audio.addEventListener('error', () => reject(new Error(audio.error?.message)))
    audio.play().catch(reject)
  })
}

/** Without `play` the device has no sound. Tests put their own in place. */
export const speaker: { play?: typeof play } = { play: typeof Audio === 'undefined' ? undefined : play }
