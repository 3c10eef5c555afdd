/** Where the device is, in the coordinates of Chinese maps. */
import gcoord from 'gcoord'

export interface Position {
  latitude: number
  longitude: number
}

function askDevice(): Promise<Position | undefined> {
  return new Promise((resolve) => {
    if (!navigator.geolocation) return resolve(undefined)
    function found({ coords }: GeolocationPosition) {
      const [longitude, latitude] = gcoord.transform([coords.longitude, coords.latitude], gcoord.WGS84, gcoord.AMap)
      resolve({ latitude, longitude })
    }
    navigator.geolocation.getCurrentPosition(found, () => resolve(undefined), { enableHighAccuracy: true, timeout: 15000 })
  })
}

/** Browsers give no position without https, nor after the user has refused it. */
async function withheldByBrowser() {
  if (!navigator.geolocation || globalThis.isSecureContext === false) return true
  const permission = await navigator.permissions?.query({ name: 'geolocation' }).catch(() => undefined)
  return permission?.state === 'denied'
}

/** What knows positions; a native shell or a test puts its own in place. */
export const positionSource = { locate: askDevice, withheld: withheldByBrowser }

/** Always settles: a browser's own time-out doesn't run while it waits for the user's consent. */
export function locate(): Promise<Position | undefined> {
  return new Promise((resolve) => {
    const timer = setTimeout(resolve, 30_000, undefined)
    void positionSource
      .locate()
      .then(resolve, () => resolve(undefined))
      .finally(() => clearTimeout(timer))
  })
}
