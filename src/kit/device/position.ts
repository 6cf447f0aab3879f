import type { Outcome } from '../outcome'
import { outcome } from '../outcome'

/** For the phone to find itself. The user's thinking about the permission comes on top. */
const searchTime = 10_000
const patience = 60_000
/** A position this old is as good as a new one. */
const freshTime = 3000

/** Where the phone is, in GCJ-02 as every map here has it. */
export async function position(): Promise<Outcome<{ latitude: number, longitude: number }>> {
  if (!navigator.geolocation)
    return outcome.failed('no positions here')
  const converter = import('gcoord').catch(() => undefined)
  const found = await new Promise<GeolocationPosition | GeolocationPositionError | undefined>((resolve) => {
    navigator.geolocation.getCurrentPosition(resolve, resolve, { enableHighAccuracy: true, timeout: searchTime, maximumAge: freshTime })
    setTimeout(resolve, patience)
  })
  if (!found)
    return outcome.failed('no answer')
  if ('code' in found)
    return found.code === found.PERMISSION_DENIED ? outcome.refused(found.message) : outcome.failed(found.message)
  const gcoord = (await converter)?.default
  if (!gcoord)
    return outcome.failed('no line')
  const [longitude, latitude] = gcoord.transform([found.coords.longitude, found.coords.latitude], gcoord.WGS84, gcoord.GCJ02)
  return outcome.done({ latitude, longitude })
}
