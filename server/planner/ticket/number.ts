import type { Age } from './changes'
import { airlines } from '../../services/gazetteer/tables'
import { newest } from './changes'
import { station } from './stations'

/** Trains by the letter of their number. */
const trains: Partial<Record<string, string>> = { G: '高铁', D: '动车', C: '城际', Z: '直达', T: '特快', K: '快速', Y: '旅游列车', S: '市郊列车' }
/** Airlines by the letters that their flight numbers begin with. */
const carriers = new Map(airlines.map(({ code, name }) => [code, name]))

interface Service {
  isFlight: boolean
  number: string
  carrier?: string
  /** The text speaks of flights or trains; else the number alone could be anything's. */
  isTold: boolean
  at: number
  age: Age
}

/** The service of a ticket, and where the next one is named that holds as well. */
interface Found extends Service { next?: number }

const flightNumber = /(?<![A-Z\d]·?)([A-Z]{2}[ -]?|[A-Z]\d|\d[A-Z][ -]?)(\d{2,4})(?![A-Z\d:])/g
/** Not Z2 56H098765, a serial number that a photo has cut apart. */
const trainNumber = /(?<![A-Z\d]·?)([GDCZTKYS])[1-9]\d{0,3}(?![A-Z\d元]|\.\d| \d+[A-Z]\d)/g
/** As photos are read: 6G1234, GZ7512 for G7512, GL for G1. */
const blurredNumber = /(?<![A-Z\d]·?)\d?([GDCZTK])(?:[ZLI]?(\d{2,4})|[LI])(?![A-Z\d元]|\.\d)/g

/** What a photo has made of a number that stands between the times of leaving and arriving. */
const unreadNumber = /(?<=\d:\d\d\s{1,3})[A-Z\d]{2,6}(?=\s{1,3}\d{1,2}:\d\d)/g

const tellsFlight = /航班|航空|登机|起飞|机场|机票|飞机|航站楼|值机|飞(?=[\u4E00-\u9FFF])|FLIGHT|BOARDING|AIRPORT/
const tellsTrain = /车次|TRAIN|RAILWAY|COACH|\d次|列车|高铁|动车|火车|车票|铁路|检票|候补|开车|发车|\d开(?!始)|车厢|\d车(?!道)|[硬软][座卧]|[一二]等座|商务座|无座|[坐乘][^,。]{0,12}[GDCZTK]\d/

/** What looks like the number of a flight or a train, and is something else. */
const others: { example: string, before?: RegExp, after?: RegExp }[] = [
  { example: '登机口C28, 房间K12, 取票码D102, 单号D5, 汽车班次T1209, and not 西安→厦门 MF5101', before: /(?:(?:登机|检票|[出入进闸路号\dA-Z])口|(?:登机|[舱闸号\dA-Z])门|[柜楼栋凭房]|(?<!乘车)码|(?<![等务无硬软])座|GATE|房间|会议室|展[位馆]|座位|SEAT|车牌|(?<!航班|车次|列车|[\d一二三四五六七八九十])号为?|(?:汽车|客运|大巴)[^,。\n]{0,24}班次)[: ]{0,2}$/ },
  { example: '粤A12345', before: /(?:^|[^\u4E00-\u9FFF]|车牌号?)[京津沪渝冀豫云辽黑湘皖鲁新苏浙赣鄂桂甘晋蒙陕吉闽贵粤青藏川宁琼]$/ },
  { example: 'G20沪渝高速, G318国道, K1508处', after: /^(?:[ -]?[\u4E00-\u9FFF]{0,6}(?:高速(?!列车|动车|铁路)|国道|省道|公路)|处|公里|\+\d)/ },
  { example: 'G20会场, K2064批次, K11购物中心, T3航站楼, D2出口', after: /^[ -]?(?:会场|会议|峰会|车位|班(?!次)|号?线|号?[出入]?口|航站楼|号?楼|包[厢间]|座(?!位)|[栋馆室厅区房路批排]|购物|商场|广场|酒店|公交)/ },
]

/** What stands right before and behind the number of a train, but for blanks, signs and stations. */
const [beforeTrain, behindTrain] = [/(?:^|[^\u4E00-\u9FFF]|[坐乘搭赶买订抢改换选的了是为成到趟票程日号天早晚上午末点东西南北站])$/, /^(?:$|[^\u4E00-\u9FFF]|[次的从由到去回往开走发早晚上下中凌今明后周在是有了吧啊哈啦哦])/]
const stationAhead = new RegExp(`^(?:${station.source})`)

/** Where nothing speaks of trains, 包厢K12 and G12商铺 are none: another word beside a number says what it counts. */
function standsAlone(text: string, at: number, number: string): boolean {
  const behind = text.slice(at + number.length, at + number.length + 20)
  return beforeTrain.test(text.slice(Math.max(0, at - 1), at)) && (behindTrain.test(behind) || stationAhead.test(behind))
}

function find(text: string, words: RegExp, ageAt: (at: number) => Age, read: (match: RegExpExecArray) => Pick<Service, 'isFlight' | 'number' | 'carrier' | 'isTold'>): Service[] {
  return [...text.matchAll(words)]
    .filter(({ 0: whole, index }) => text.startsWith('次', index + whole.length) || !others.some(({ before, after }) => before?.test(text.slice(0, index)) || after?.test(text.slice(index + whole.length))))
    .map(match => ({ ...read(match), at: match.index, age: ageAt(match.index) }))
}

/** G5123 may be a flight and a train. */
const isAmbiguous = (number: string) => /^[A-Z]\d{1,4}$/.test(number)

/** The flight or the train of a ticket: the first of those that hold now. */
export function readService(text: string, ageAt: (at: number) => Age): Found | undefined {
  const isFlown = tellsFlight.test(text)
  const isDriven = tellsTrain.test(text)
  const flights = find(text, flightNumber, ageAt, ([, letters, figures]) => {
    const code = letters!.replace(/[ -]/, '')
    return { isFlight: true, number: code + figures!, carrier: carriers.get(code), isTold: isFlown || (carriers.has(code) && figures!.length > 2) }
  })
  // These have to be told to be flights; so have short numbers, and those of airlines that aren't known here.
  const known = flights.filter(({ number, carrier }) => carrier && (isFlown ? !isDriven || !isAmbiguous(number) : number.length > 4 && !isAmbiguous(number)))
  const asTrain = (number: string) => ({ isFlight: false, number, carrier: trains[number[0]!], isTold: isDriven || number.length > 4 || text.includes('站') })
  const trips = find(text, trainNumber, ageAt, ([number]) => asTrain(number)).filter(({ at, number }) => isDriven || standsAlone(text, at, number))
  // Terminals and seats look like trains.
  const rides = known.length ? trips.filter(({ at, number }) => text.startsWith('次', at + number.length) || (number.length > 4 && standsAlone(text, at, number))) : trips
  const all = [...known, ...rides].sort((a, b) => a.at - b.at)
  const [first, ...others] = newest(all)
  return (first && { ...first, next: others.find(({ number }) => number !== first.number)?.at })
    ?? (isFlown ? flights.find(({ number }) => number.length > 4) : undefined)
    ?? (isDriven ? find(text, blurredNumber, ageAt, ([, letter, figures = '1']) => asTrain(letter! + figures))[0] : undefined)
    // The rest of a ticket holds without it.
    ?? (isDriven ? find(text, unreadNumber, ageAt, () => ({ isFlight: false, number: '', isTold: true }))[0] : undefined)
}
