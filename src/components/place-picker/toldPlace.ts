import type { MapPlace } from '@contract/records/place'

/** 杭州市西湖区, 南山路, 北山街88号2楼, but not 外滩 or 18号. */
const isAddress = (part: string) => /[省市区县旗镇乡村路街道巷弄](?:[^\s\u53F7]*\u53F7\S*)?$/.test(part)

/** What somebody typed of a place that no search knows: its name, and the address beside it, which else is that of the map. */
export function toldPlace(text: string, { province, city, district, address }: Pick<MapPlace, 'province' | 'city' | 'district' | 'address'>): Pick<MapPlace, 'title' | 'address'> {
  const parts = text.split(/[\s,，、]+/)
  const title = parts.filter(part => !isAddress(part)).join(' ')
  if (!title)
    return { title: text, address }
  const told = [province, city, district].reduce((rest, known) => rest.startsWith(known) ? rest.slice(known.length) : rest, parts.filter(isAddress).join(''))
  return { title, address: told || address }
}
