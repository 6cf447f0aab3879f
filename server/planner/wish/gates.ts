import type { City } from '@contract/records/city'
import type { Gate } from '../../services/gazetteer/gates'
import { distance } from '@contract/records/point'
import { cityOf, shortName } from '../../services/gazetteer/cities'
import { gates as all } from '../../services/gazetteer/gates'

/** The stations and airports that he names. */
export interface Gates {
  comes?: Gate
  leaves?: Gate
}

/** 北京大兴国际机场 is 大兴机场; 南站 could be anywhere. */
const names = all.flatMap((gate) => {
  const name = gate.name.replace('国际', '')
  const short = name.replace(shortName(cityOf(gate.city_code)), '')
  const isOwn = short.length > 2 && !/^国?际?机场$/.test(short)
  // 7点的飞机从浦东走
  const bare = isOwn && gate.label === '机场' ? [{ word: short.replace('机场', ''), gate, isFlown: true }] : []
  return [...[gate.name, name, ...isOwn ? [short] : []].map(word => ({ word, gate, isFlown: false })), ...bare]
}).sort((a, b) => b.word.length - a.word.length)

/** 周日五点前到虹桥站, 双流机场出 */
const leaves = /[走返回赶送离从]|起飞|飞(?![机到往])|出(?![来站])|前[^，。]{0,3}到/

/** 白塔山 in 兰州 is no airport of 呼和浩特: nobody goes farther to a station. */
const NEAR = 300_000

/** `around` are the cities that he goes to. */
export function readGates(text: string, home?: City, around: readonly City[] = []): Gates {
  const gates: Gates = {}
  if (!/站|机场|飞/.test(text))
    return gates
  for (const breath of text.split(/[，,。；;！!？?\n]/)) {
    const found = names.find(({ word, gate, isFlown }) => breath.includes(word) && (!isFlown || /飞机|航班|起飞/.test(breath)) && gate.city_code !== home?.code && (!around.length || around.some(city => distance(city, gate) < NEAR)))
    if (found)
      gates[leaves.test(breath) ? 'leaves' : 'comes'] ??= found.gate
  }
  return gates
}
