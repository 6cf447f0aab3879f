/*
 * Runs a local HTTP server that answers like the outside services, out of the app's own table of
 * sights and a few places more. A request first passes the mood kept in `state`; then `chat`
 * answers questions to the language model, and `answer` picks the builder for other paths.
 * `startStandIn` hands out that same `state`, so a test changes the behaviour by assigning to it,
 * while a person at a terminal uses the `/be/` paths. The returned `settings` point the app at
 * this server.
 */
import type { Point } from '@contract/records/point'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { createServer } from 'node:http'
import process from 'node:process'
import { setTimeout as sleep } from 'node:timers/promises'
import { crc32, deflateSync } from 'node:zlib'
import { chinaDay } from '@contract/momentText'
import { distance } from '@contract/records/point'
import { cityOf } from '../server/services/gazetteer/cities'
import { sights } from '../server/services/gazetteer/tables'
import { toOutside } from '../server/services/online/datum'

/** How it behaves: late answers come after `delay` ms, wrong ones are a page instead of data, silent ones never come. */
export type Mood = 'well' | 'late' | 'wrong' | 'refusing' | 'silent'

/**
 * `key` and `value` go out as `osm_key` and `osm_value`. A missing `street` drops out of the
 * answer, as JSON leaves out undefined.
 */
interface Place extends Point { name: string, key: string, value: string, city: string, state: string, district: string, street?: string }

/** The map's own points: our sights some steps away from where we have them, and a noodle shop beside each. */
const places: Place[] = sights.flatMap((sight) => {
  const { name: city, province: state } = cityOf(sight.city_code)
  const { latitude, longitude } = toOutside(sight)
  const common = { city, state, district: sight.district }
  // 0.003 degrees of latitude are about 330 m and 0.004 about 440 m, so the shop lies some 110 m
  // north of its sight. Its street is the address up to the first digit: 灵隐路法云弄1号 becomes 灵隐路法云弄.
  return [
    { ...common, name: sight.name, key: 'tourism', value: 'attraction', latitude: latitude + 0.003, longitude },
    { ...common, name: `${sight.name}面馆`, key: 'amenity', value: 'restaurant', latitude: latitude + 0.004, longitude, street: sight.address.replace(/\d.*/, '') },
  ]
})

/** A city that the app has no places of. */
const tunchang: [name: string, value: string, latitude: number, longitude: number][] = [
  ['羊角岭', 'attraction', 19.3352, 110.1247],
  ['木色湖', 'attraction', 19.3025, 110.0731],
  ['枫木鹿场', 'attraction', 19.2196, 110.0164],
  ['屯昌县博物馆', 'museum', 19.3588, 110.1029],
  ['梦幻香山', 'attraction', 19.4061, 110.0867],
  ['南吕老街', 'attraction', 19.2512, 110.0935],
  ['屯昌青年旅舍', 'hostel', 19.3561, 110.1043],
]
// These join the same array, so searches, nearest places and summaries find them like the others.
// Their coordinates are used as written, without `toOutside`.
places.push(...tunchang.map(([name, value, latitude, longitude]) => ({ name, key: 'tourism', value, latitude, longitude, city: '屯昌县', state: '海南省', district: '屯城镇' })))

/**
 * Expects an object out of `places` itself: the id is its position plus one, and `indexOf` would
 * not find a copy, which would get the id 0. GeoJSON puts the longitude first.
 */
function feature(place: Place) {
  return {
    type: 'Feature',
    geometry: { type: 'Point', coordinates: [place.longitude, place.latitude] },
    properties: { name: place.name, street: place.street, district: place.district, city: place.city, state: place.state, country: '中国', countrycode: 'CN', osm_key: place.key, osm_value: place.value, osm_type: 'N', osm_id: places.indexOf(place) + 1, type: 'house' },
  }
}
const collection = (found: Place[]) => ({ type: 'FeatureCollection', features: found.map(feature) })
const numbers = (text: string) => text.split(',').map(Number)
/**
 * Sorts a copy, because `sort` works in place and would change the ids that `feature` derives from
 * the order.
 */
const nearest = (point: Point) => [...places].sort((a, b) => distance(a, point) - distance(b, point))

/**
 * Each word must occur in the city and name joined together, so 杭州市 面馆 finds the noodle shops of
 * that city. With a point the nearest come first, otherwise the order of the table holds. A query
 * without a limit gets an empty collection, since Number(null) is 0.
 */
function search(query: URLSearchParams) {
  const words = query.get('q')!.split(/\s+/)
  const point = query.has('lat') ? { latitude: Number(query.get('lat')), longitude: Number(query.get('lon')) } : undefined
  const tag = query.get('osm_tag')
  const found = (point ? nearest(point) : places).filter(({ name, city, key }) => words.every(word => `${city}${name}`.includes(word)) && (!tag || tag === key))
  return collection(found.slice(0, Number(query.get('limit'))))
}

/** Straight on, then at a right angle; on foot nobody gets further than 200 km. */
function route(path: string): [status: number, answer: unknown] {
  // The word after `routed-` is what the app filled in for {profile}, and the last part of the
  // path holds the points: `/routed-foot/route/v1/driving/120.1,30.2;120.2,30.3` gives foot and
  // that pair. Points after the second are ignored.
  const [, kind = 'car', pair = ''] = /routed-(\w+)\/.*\/([^/]+)$/.exec(path) ?? []
  const [from, to] = pair.split(';').map(numbers) as [number[], number[]]
  // The corner has the longitude of the goal and the latitude of the start: from 120.1,30.2 to
  // 120.2,30.3 the line turns at 120.2,30.2.
  const line = [from, [to[0], from[1]], to]
  // As `slice(1)` drops the start, index `i` in `line` is the point before the current one, and
  // each leg is counted once.
  const metres = line.slice(1).reduce((sum, [lon, lat], i) => sum + distance({ latitude: lat!, longitude: lon! }, { latitude: line[i]![1]!, longitude: line[i]![0]! }), 0)
  // Metres per second: 1200 m take 1000 seconds on foot and 100 by car.
  const speed = { foot: 1.2, bike: 4, car: 12 }[kind]!
  return kind === 'foot' && metres > 200_000
    ? [400, { code: 'NoRoute', message: 'Impossible route between points' }]
    : [200, { code: 'Ok', routes: [{ distance: metres, duration: metres / speed, geometry: { type: 'LineString', coordinates: line } }], waypoints: [] }]
}

function weather() {
  // Eight days from yesterday on, so today is index 1 and gets the code 63, at most 21.6 and at
  // least 11.4 degrees. The list of codes must stay as long as the days.
  const days = Array.from({ length: 8 }, (_, i) => chinaDay(Date.now() + (i - 1) * 86_400_000))
  return {
    current: { temperature_2m: 21.4, weather_code: 2 },
    daily: { time: days, weather_code: [0, 63, 95, 45, 3, 71, 80, 1], temperature_2m_max: days.map((_, i) => 20.6 + i), temperature_2m_min: days.map((_, i) => 10.4 + i) },
  }
}

/** A page about each sight, with a picture; of other names there is none. */
function summary(title: string, host: string): [status: number, answer: unknown] {
  const place = places.find(({ name }) => name === title)
  // The noodle shops have the key `amenity` and so get the 404 too.
  if (!place || place.key !== 'tourism')
    return [404, { type: 'https://mediawiki.org/wiki/HyperSwitch/errors/not_found', title: 'Not found.' }]
  // Both picture links lead back to this server under `/wikipedia/`, where the same 330 by 220
  // picture comes for either, whatever size is announced here.
  const file = `${encodeURIComponent(title)}.png`
  return [200, {
    type: 'standard',
    title,
    coordinates: { lat: place.latitude, lon: place.longitude },
    thumbnail: { source: `http://${host}/wikipedia/commons/thumb/a/ab/${file}/330px-${file}`, width: 330, height: 220 },
    originalimage: { source: `http://${host}/wikipedia/commons/a/ab/${file}`, width: 3000, height: 2000 },
  }]
}

/** A picture of one colour, darker at its edges. */
function png(width: number, height: number, [red, green, blue]: [number, number, number]): Buffer {
  // Each row opens with a 0, the PNG filter type for unfiltered bytes, followed by three bytes a
  // pixel.
  const rows = Buffer.concat(Array.from({ length: height }, (_, y) => Buffer.from([0, ...Array.from({ length: width }, (_, x) => {
    // Only the first column and the first row are darker, so tiles laid side by side show a grid
    // of thin lines. Colours below 30 would wrap round there: 10 becomes 236.
    const shade = x && y ? 0 : 30
    return [red - shade, green - shade, blue - shade]
  }).flat()])))
  const chunk = (type: string, data: Buffer) => {
    const body = Buffer.concat([Buffer.from(type), data])
    const [size, sum] = [Buffer.alloc(4), Buffer.alloc(4)]
    // The length counts the data alone, while the checksum covers the type as well.
    size.writeUInt32BE(data.length)
    sum.writeUInt32BE(crc32(body))
    return Buffer.concat([size, body, sum])
  }
  const head = Buffer.alloc(13)
  head.writeUInt32BE(width)
  head.writeUInt32BE(height, 4)
  // Eight bits a channel, in RGB; the three bytes left at 0 mean the standard compression and
  // filtering, and no interlacing.
  head.set([8, 2], 8)
  return Buffer.concat([Buffer.from('\x89PNG\r\n\x1A\n', 'latin1'), chunk('IHDR', head), chunk('IDAT', deflateSync(rows)), chunk('IEND', Buffer.alloc(0))])
}

function answer(path: string, query: URLSearchParams, host: string): [status: number, answer: unknown] {
  // Splitting with a group keeps the matched word: `/tiles/3/6/2.png` gives an empty text, `tiles`
  // and `3/6/2.png`. A path without a second slash leaves `kind` undefined.
  const [, kind, rest = ''] = path.split(/^\/(\w+)\//)
  if (path === '/api')
    return [200, search(query)]
  if (path === '/reverse')
    return [200, collection(nearest({ latitude: Number(query.get('lat')), longitude: Number(query.get('lon')) }).slice(0, Number(query.get('limit'))))]
  if (path.startsWith('/routed-'))
    return route(path)
  if (path === '/v1/forecast')
    return [200, weather()]
  if (kind === 'summary')
    return summary(decodeURIComponent(rest), host)
  if (kind === 'wikipedia')
    return [200, png(330, 220, [90, 160, 200])]
  // The colour follows from the length of the rest: `12/3428/1673.png` has 16 characters, which
  // makes red 216 and blue 200.
  if (kind === 'tiles')
    return [200, png(256, 256, [200 + rest.length, 225, 190 + 10 * (rest.length % 5)])]
  return [404, {}]
}

interface Question { messages: { role: string, content: string }[] }

/** A language model of few ideas: it goes to the places that the question names, else to those it was told of, three a day. */
function chat({ messages }: Question) {
  // The first message carries the instructions with the list of known places, the last one the
  // traveller's question.
  const [task, text] = [messages[0]!.content, messages.at(-1)!.content]
  const named = sights.filter(({ name }) => text.includes(name)).map(({ name }) => name)
  const told = task.match(/已收录的地点：(.*)/)?.[1]?.replace(/\(.*?\)/g, '').split('、') ?? []
  const names = named.length ? named : told
  // The position of the numeral is its value: 三天 gives 3. Without such a numeral, also for 3天 in
  // digits, it is one day.
  const count = '零一两三四五六七'.indexOf(text.match(/([一两三四五六七])天/)?.[1] ?? '一')
  // Four names over two days make three and one; days beyond the names stay empty.
  const days = Array.from({ length: count }, (_, i) => names.slice(i * 3, i * 3 + 3).map(name => ({ type: 'place', name, note: '慢慢逛' })))
  const answer = names.length ? { name: '模型排的行程', note: '', days } : { refuse: '没听懂想去哪里' }
  return { choices: [{ message: { role: 'assistant', content: JSON.stringify(answer) } }] }
}

async function bodyOf(request: IncomingMessage): Promise<string> {
  const parts: Uint8Array[] = []
  for await (const part of request)
    parts.push(part)
  // Decoded after joining, so that a character split between two parts stays whole.
  return Buffer.concat(parts).toString()
}

/** Answers in the formats of the open services for places, routes, weather, pictures and map tiles, and of language models. */
export async function startStandIn(port = 0) {
  const state = { mood: 'well' as Mood, delay: 2500, asked: [] as string[] }

  async function reply(request: IncomingMessage, response: ServerResponse) {
    const { pathname, searchParams } = new URL(request.url!, 'http://stand.in')
    // The two control paths come before the list and the moods: they work while the server is
    // silent and never show up in `asked`.
    const [, mood] = /^\/be\/(\w+)/.exec(pathname) ?? []
    if (mood) {
      state.mood = mood as Mood
      return response.end(`${mood}\n`)
    }
    if (pathname === '/asked')
      return response.end(`${state.asked.join('\n')}\n`)
    state.asked.push(request.url!)
    // The response stays open without a word, so the asker waits until it gives up or `stop` cuts
    // the connection.
    if (state.mood === 'silent')
      return
    // A late answer goes on to the checks below, which read the mood afresh after the sleep.
    if (state.mood === 'late')
      await sleep(state.delay)
    if (state.mood === 'wrong')
      return response.setHeader('content-type', 'text/html').end('<h1>Welcome</h1>')
    const [status, body] = state.mood === 'refusing' ? [503, {}] : pathname.endsWith('/chat/completions') ? [200, chat(JSON.parse(await bodyOf(request)))] : answer(pathname, searchParams, request.headers.host!)
    response.statusCode = status
    response.setHeader('access-control-allow-origin', '*')
    if (body instanceof Buffer)
      return response.setHeader('content-type', 'image/png').end(body)
    response.setHeader('content-type', 'application/json').end(JSON.stringify(body))
  }

  const server = createServer(reply)
  // Port 0 lets the system choose a free one, which is known only once the server listens.
  await new Promise<void>(resolve => server.listen(port, '127.0.0.1', resolve))
  const address = `http://127.0.0.1:${(server.address() as { port: number }).port}`
  return {
    state,
    address,
    settings: {
      PLACES_URL: address,
      ROUTES_URL: `${address}/routed-{profile}/route/v1/driving`,
      WEATHER_URL: address,
      PICTURES_URL: `${address}/summary`,
      MAP_TILES: `${address}/tiles/{z}/{x}/{y}.png`,
      MAP_DATUM: 'WGS-84',
      AI_URL: `${address}/v1`,
      AI_MODEL: 'small',
    },
    stop() {
      // `close` alone waits for open connections, and those left in silence would hold it up.
      server.closeAllConnections()
      server.close()
    },
  }
}

// npx tsx tests/standIn.ts 4100
if (process.argv[1] === import.meta.filename) {
  // Reached only when started by itself; a test that imports the module starts nothing here.
  startStandIn(Number(process.argv[2] ?? 4100)).then(({ address, settings }) => process.stdout.write([
    `${address}/asked lists what it was asked; /be/well, late, wrong, refusing or silent changes how it behaves. Start Lumatra with:\n`,
    ...Object.entries(settings).map(([name, value]) => `export ${name}='${value}'\n`),
  ].join('')))
}
