import type { MapPlace } from '@contract/records/place'
import { download, files, loading, toast } from '@/kit'
import { api, cos } from '@/utils/core/fun'

type Detail = string | number

/** The place whose picture is looked for. */
export type PictureQuery = Partial<Record<'longitude' | 'latitude' | 'province' | 'city' | 'district' | 'street_number' | 'address_name', Detail>>

/** Nobody looks at the sign longer than this. */
const longestSign = 3000

/** A picture of a place in the app's own store; one found on the web is copied there first. Where none is found, `instead` may know another. */
export async function findPicture(place: PictureQuery, instead?: () => Promise<string | undefined>): Promise<string | undefined> {
  const done = loading('查找中...')
  const timer = setTimeout(done, longestSign)
  const url = await lookUp(place, instead)
  clearTimeout(timer)
  done()
  return url
}

async function lookUp({ longitude = '', latitude = '', province = '', city = '', district = '', street_number, address_name = '' }: PictureQuery, instead?: () => Promise<string | undefined>) {
  const model = { longitude, latitude, province, city, district, address: street_number || address_name, address_name }
  const reply = await api.loginPost('tools/Dowimg', 'getFileImage', { model }, true)
  if (reply.code !== 1)
    return undefined
  const { status, url } = reply.data
  if (status === 'cache')
    return url
  if (status === 'web')
    return copyToStore(url)
  const other = await instead?.()
  if (!other)
    toast('未找到图片')
  return other
}

async function copyToStore(web_image: string) {
  const picture = await download({ url: web_image })
  if (!picture.ok) {
    toast('图片下载失败')
    return undefined
  }
  const uploaded = await cos.upLoadFile(picture.value)
  void files.remove(picture.value)
  if (!uploaded)
    return undefined
  toast('获取成功')
  void api.loginPost('tools/Dowimg', 'setCosImage', { web_image, cos_image: uploaded.content })
  return uploaded.content
}

/** What is being looked for, or was found in this visit, by where the places are. */
const lookUps = new Map<string, Promise<string | undefined>>()
const pointOf = ({ lat, lng }: MapPlace['location']) => `${Number(lat)},${Number(lng)}`

async function lookUpQuietly({ title, location, province, city, district, address }: Omit<MapPlace, 'id'>): Promise<string | undefined> {
  const model = { longitude: location.lng, latitude: location.lat, province, city, district, address, address_name: title }
  const reply = await api.loginPost('tools/Dowimg', 'getFileImage', { model })
  if (reply.code !== 1 || !reply.data.status)
    return undefined
  return reply.data.status === 'web' ? copyToStore(reply.data.url) : reply.data.url
}

/** The same for a place that is being added: quietly. */
export function lookUpPicture(place: Omit<MapPlace, 'id'>) {
  const lookUp = lookUpQuietly(place)
  lookUps.set(pointOf(place.location), lookUp)
  return lookUp
}

/** What comes of a look-up that another page has begun. */
export const pictureAt = async (location: MapPlace['location']) => lookUps.get(pointOf(location))

/** Nothing when it takes longer than anybody waits. */
export const soon = <Result>(coming: Promise<Result>) => Promise.race([coming, new Promise<undefined>(resolve => setTimeout(resolve, longestSign))])
