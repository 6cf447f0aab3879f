import { toPx } from '../system'

/** Our server draws and keeps pictures in any width; steps of 160 px let browsers and caches share them. */
export function fittingPicture(address: string, width?: number) {
  if (!width || !/^\/(?:pictures|store)\//.test(address))
    return address
  const pixels = Math.ceil(toPx(width) * Math.min(devicePixelRatio, 3) / 160) * 160
  return `${address}${address.includes('?') ? '&' : '?'}w=${pixels}`
}
