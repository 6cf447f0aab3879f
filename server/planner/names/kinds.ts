const lines = (text: string) => text.trim().split('\n').map(line => line.trim().split(' '))

/** By these words people speak of the only one that a city has; those of a line mean the same. */
const alone = lines(`
  植物园
  动物园 野生动物园 野生动物世界 动植物园
  博物馆
  博物院
  美术馆
  图书馆
  大剧院
  教堂 大教堂 天主教堂
  清真寺 清真大寺
  步行街 商业巷
  老街
  夜市 市集
  鼓楼
  钟楼
  城墙 古城墙
  古城
  码头
  石窟
  梯田
  竹海
  牌坊
  大佛
  灯塔
  炮台
  书院
  大峡谷
  玻璃桥
  长城
  长江大桥
  铁路桥
  免税城 免税店
  红树林
  影视城 影城
  森林公园
  湿地公园
  海洋公园
  人民公园
  中山公园
  烈士公园
  文庙 孔庙
  关帝庙 关公庙 关岳庙
  天后宫 妈祖庙
  城隍庙
  大礼堂
  纪念馆
`)

/** What people take for each other at the end of a name, though they call no place by it alone. */
const endings = lines(`
  街 路 老街 古街 大街 步行街 小吃街 美食街
  沙滩 海滩 浴场 海水浴场
  古镇 古城 古村 老街
  峡谷 大峡谷
  故居 旧居 故里 祖居 纪念馆
  市集 集市 夜市
  博物馆 博物院 纪念馆
  公园 景区 风景区
`)

/** Such names are the ends of others, too: 自然博物馆, 大连博物馆, 襄阳市博物馆. */
const ends = new Set('植物园 动物园 野生动物园 野生动物世界 动植物园 博物馆 博物院 省博物馆 市博物馆 区博物馆 美术馆 图书馆 大剧院 纪念馆 教堂 大教堂 清真寺 步行街 鼓楼 城墙 码头 石窟 梯田 森林公园 湿地公园 免税店 夜市 老街'.split(' '))
export const endsOthers = (word: string) => ends.has(word)

/** Which of the names speaks for each kind, if only one does. */
export function soleOfKind<Place extends { name: string }>(places: readonly Place[]): [word: string, place: Place][] {
  const sole = (own: Place[]) => own.length === 1 ? own : []
  return alone.flatMap(kind => kind.flatMap((word) => {
    const exact = places.filter(({ name }) => name.includes(word))
    const similar = places.filter(({ name }) => kind.some(other => name.endsWith(other)))
    // 平遥古城 is 古城 there, beside 平遥古城墙.
    const ending = exact.filter(({ name }) => name.endsWith(word))
    return sole(ending.length ? ending : exact.length ? exact : similar).map((place): [string, Place] => [word, place])
  }))
}

/** The name with another word for its kind: 白城海滩 for 白城沙滩, 二里头博物馆 for 二里头, which is one. */
export function otherEndings(word: string, whole: string): string[] {
  return [...alone, ...endings].flatMap((kind) => {
    const own = kind.filter(ending => word.endsWith(ending)).sort((a, b) => b.length - a.length)[0]
    const stem = own ? word.slice(0, -own.length) : kind.some(ending => ending.length > 1 && whole.includes(ending)) ? word : ''
    return stem.length > 1 ? kind.map(ending => `${stem}${ending}`) : []
  })
}
