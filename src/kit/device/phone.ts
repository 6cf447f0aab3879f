export function vibrate(ms = 15) {
  navigator.vibrate?.(ms)
}

function follow(address: string, target = '') {
  const link = document.createElement('a')
  Object.assign(link, { href: address, target, rel: 'noopener' })
  link.click()
}

export function call(number: string | number) {
  follow(`tel:${String(number).replace(/[^\d+*#,]/g, '')}`)
}

export interface Place {
  /** GCJ-02 degrees, as numbers or decimal texts. */
  latitude: number | string
  longitude: number | string
  name?: string
  address?: string
}

/** The page that hands a place over to the phone's map app, or shows it when there is none. */
export function placeAddress({ latitude, longitude, name = '', address = '' }: Partial<Place>): string | undefined {
  const [lng, lat] = [longitude, latitude].map(degrees => Number.parseFloat(String(degrees))) as [number, number]
  if (!(Math.abs(lat) <= 90 && Math.abs(lng) <= 180))
    return undefined
  const query = new URLSearchParams({ position: `${lng},${lat}`, name: name || address, coordinate: 'gaode', callnative: '1' })
  // Not every reader takes a plus for a space.
  return `https://uri.amap.com/marker?${String(query).replaceAll('+', '%20')}`
}

/** Opens the phone's map app; a place without coordinates opens nothing. */
export function openPlace(place: Partial<Place>) {
  const address = placeAddress(place)
  if (address)
    follow(address, '_blank')
}
