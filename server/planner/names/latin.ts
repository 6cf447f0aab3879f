import { pinyin } from 'pinyin-pro'

/** What the kinds of places are called in English, without the spaces. */
const english = `
  植物园 botanicalgarden
  野生动物园 safaripark wildanimalpark zoo
  动物园 zoo
  国家森林公园 nationalforestpark forestpark
  湿地公园 wetlandpark wetland wetlands
  公园 park
  博物馆 museum
  博物院 museum
  美术馆 artmuseum
  图书馆 library
  大剧院 grandtheatre grandtheater operahouse
  教堂 church cathedral
  清真大寺 mosque greatmosque
  清真寺 mosque
  古镇 ancienttown oldtown watertown town
  古城 oldtown ancientcity ancienttown oldcity
  古城墙 citywall
  步行街 pedestrianstreet street
  老街 oldstreet street
  夜市 nightmarket
  花市 flowermarket
  大街 street
  街 street
  路 road
  巷子 alley lane alleys
  巷 alley lane
  大学 university
  书院 academy
  广场 square
  石窟 grottoes caves grotto
  千佛洞 caves
  梯田 riceterraces terraces riceterrace
  火山群 volcano
  大峡谷 grandcanyon canyon
  玻璃桥 glassbridge
  沙滩 beach
  海滩 beach
  海水浴场 beach
  雪山 snowmountain
  草原 grassland
  群岛 islands
  灯塔 lighthouse
  码头 pier wharf
  寺 temple monastery
  庙 temple
  宫 palace temple
  府 mansion palace
  祠 temple shrine
  庵 nunnery temple
  塔 pagoda tower
  楼 tower pavilion
  阁 pavilion tower
  亭 pavilion
  园 garden gardens
  湖 lake
  海 lake
  河 river
  溪 stream creek
  泉 spring
  潭 pool
  洞 cave
  岩 cave rock
  山 mountain hill mountains
  岛 island
  屿 island
  湾 bay beach
  关 pass
  门 gate
  桥 bridge
  村 village
  窟 caves
`.trim().split('\n').map(line => line.trim().split(' '))

export const sound = (word: string) => pinyin(word, { toneType: 'none', separator: '', nonZh: 'removed' }).replaceAll('ü', 'u')

/** Shorter ones are words of other languages. */
const LEAST = 5

/** How somebody writes the name who has no Chinese letters at hand, or whose friends read none: lingyinsi, Lingyin Temple, Lingyinsi Temple. */
export function inLatin(word: string): string[] {
  if (!/^[\u4E00-\u9FA5]{2,}$/.test(word))
    return []
  const whole = sound(word)
  const named = english.filter(([kind]) => word.endsWith(kind!)).flatMap(([kind, ...kinds]) => {
    const stem = sound(word.slice(0, -kind!.length))
    return stem ? kinds.flatMap(kind => [`${stem}${kind}`, `${whole}${kind}`]) : []
  })
  return [whole, ...named].filter(word => word.length >= LEAST)
}
