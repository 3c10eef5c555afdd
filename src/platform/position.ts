/** Where the device is, in the coordinates of Chinese maps, with the address when a service for that is set. */
import gcoord from 'gcoord'

export interface Position {
  latitude: number
  longitude: number
  address?: string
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

/** What knows positions and addresses; a native shell or a test puts its own in place. */
export const positionSource = {
  locate: askDevice,
  withheld: withheldByBrowser,
  addressOf: async (_position: Position): Promise<string | undefined> => undefined,
}

export async function locate(): Promise<Position | undefined> {
  const position = await positionSource.locate()
  return position && { ...position, address: position.address ?? (await positionSource.addressOf(position).catch(() => undefined)) }
}
