/*
 * Has a language model plan a trip or read one out of a text, and turns its JSON into a
 * `PlanProposal`. Both tasks go through `request`, which checks the shape, looks up the places and
 * only then tests whether the trip fits the text. A place is sought in the tables first, then with
 * the search service, and becomes a text if neither knows it. A `Refusal` thrown here is meant for
 * the user; other errors tell the caller that the model was of no use.
 */
import type { PlanProposal, ProposalItem, ProposedPlace } from '@contract/records/proposal'
import type { Spot } from '../../services/places'
import type { ModelSettings } from './ask'
import { z } from 'zod'
import { pictures } from '../../pictures/urls'
import { services } from '../../services'
import { cityOf, resolveCity } from '../../services/gazetteer/cities'
import { spotOf } from '../../services/gazetteer/search'
import { dishes, sights } from '../../services/gazetteer/tables'
import { findNames, localNames } from '../names'
import { digest, LONG } from '../reader/digest'
import { Refusal } from '../refusal'
import { proposedSpot } from '../trip/tellDay'
import { readWish } from '../wish'
import { ask } from './ask'

const name = z.string().trim().min(1).max(60)
const note = z.string().max(2000).catch('')
/**
 * A bad detail falls back instead of costing the whole answer: "25" becomes 25, while -5 or "25元"
 * becomes 0. A bad `name` has no such fallback and fails the parse.
 */
const price = z.coerce.number().min(0).max(1_000_000).catch(0)

const item = z.discriminatedUnion('type', [
  z.object({ type: z.literal('place'), name, city: z.string().max(40).catch(''), time: z.string().max(40).catch(''), note }),
  z.object({ type: z.literal('food'), list: z.array(z.object({ name, price })).min(1).max(12) }),
  z.object({ type: z.literal('text'), note: z.string().min(1).max(4000) }),
  z.object({ type: z.literal('todo'), list: z.array(name).min(1).max(40) }),
  z.object({ type: z.literal('money'), list: z.array(z.object({ name, price })).min(1).max(40) }),
])
type Item = z.output<typeof item>

const proposal = z.object({
  name: z.string().trim().min(1).max(40),
  note: z.string().max(500).catch(''),
  days: z.array(z.array(item).min(1).max(60)).min(1).max(60),
})

/** The model can say no, as the bundled planner does. */
const answer = z.union([z.object({ refuse: z.string().trim().min(1).max(300) }), proposal])

/**
 * These words and the schemas above describe the same form: a type of item that is changed in one
 * must be changed in the other, or good answers fail the parse.
 */
const shape = `只回答一个JSON对象，不要别的文字：
{"name":"计划名，二十字以内","note":"一两句总结","days":[[条目,…],…]}
每天是一个条目列表，按先后排序。条目只有五种：
{"type":"place","name":"地点的正式名称","city":"所在城市","time":"09:00-11:00","note":"怎么玩、门票、怎么过去"}
{"type":"food","list":[{"name":"当地的菜","price":25}]}
{"type":"text","note":"一段话"}
{"type":"todo","list":["要准备的事"]}
{"type":"money","list":[{"name":"住宿","price":600}]}
说的不是旅行、去不了或者做不到时，只回答{"refuse":"用一句友好的话说明原因"}`

const planTask = `你是熟悉中国各地的旅行规划师。按用户的需求排出每天的行程，让人照着走就行：
每天只在城市的一个片区里活动，按距离和开放时间排序，一天三到五个地点；中午和傍晚各安排一次当地的吃的；第一天开头用text说明怎么到、住在哪一带，用todo列出要准备和预约的事；最后一天末尾用money估算全部人的花费。
${shape}`

const readTask = `把用户给的游记或备忘录整理成行程。保留原文的天数、顺序、时间、价格和提醒，不要添加原文没有的地点。
${shape}`

/** Real names help the places to be found again. */
function hint(text: string): string {
  // Only the first four mentions of cities count, which keeps the prompt short; a city without
  // places in the tables adds nothing.
  const cities = findNames(text, ['city']).flatMap(({ named }) => named.flatMap(one => one.kind === 'city' ? [one.city] : [])).slice(0, 4)
  return cities.flatMap((city) => {
    const own = sights.filter(sight => sight.city_code === city.code)
    return own.length ? [`\n${city.name}已收录的地点：${own.map(({ name, open }) => open ? `${name}(${open})` : name).join('、')}`] : []
  }).join('')
}

const isPlace = (item: ProposalItem): item is ProposedPlace => item.type === 'location'

/** Whoever asks for more days needn't get them: no place fills a hundred. */
const LONG_STAY = 7

/** Places in the cities that were wished for, on as many days as were told. */
export function planWithModel(settings: ModelSettings, text: string): Promise<PlanProposal> {
  const { aims, days } = readWish(text, new Date())
  const cities = aims.flatMap(({ named }) => named.kind === 'city' ? [named.city.name] : named.kind === 'sight' ? [cityOf(named.sight.city_code).name] : [])
  return request(settings, planTask + hint(text), text, ({ journey }) => {
    const places = journey.flat().filter(isPlace)
    // For three days asked, two in the answer are too few; for ten asked, seven will do, as
    // `LONG_STAY` is exceeded. One place in a wished city is enough, so trips may lead out of it.
    return places.length > 0 && (!days || days > LONG_STAY || journey.length === days) && (!cities.length || places.some(({ city }) => cities.includes(city)))
  })
}

/** Something of the text must have come back: a place as we read it ourselves, or words as they stand there. */
export function readWithModel(settings: ModelSettings, text: string): Promise<PlanProposal> {
  const places = digest({ text: text.slice(0, LONG), aim: 'places' }).places.map(({ title }) => title)
  // A place that wasn't found has become a text with its name on the first line, so comparing that
  // line still recognises it. Food, to-dos and costs prove nothing.
  const isTold = (item: ProposalItem) => isPlace(item) ? places.includes(item.name) || text.includes(item.name) : item.type === 'text' && text.includes(item.note.split('\n')[0]!)
  // The model may refuse only where `digest` found no place either.
  return request(settings, readTask, text, ({ journey }) => journey.flat().some(isTold), !places.length)
}

async function request(settings: ModelSettings, task: string, text: string, isSensible: (trip: PlanProposal) => boolean, canRefuse = true): Promise<PlanProposal> {
  const reply = await ask(settings, task, text, answer)
  // Where a refusal isn't allowed it becomes a plain error, so that the caller falls back to its
  // own reading instead of passing the refusal on.
  if ('refuse' in reply)
    throw canRefuse ? new Refusal(reply.refuse) : new Error(`it refuses what can be read: ${reply.refuse}`)
  const { name, note, days } = reply
  // All lookups run at once, yet days and items keep their order; a single search that fails
  // rejects the whole trip.
  const trip = { name, note, journey: await Promise.all(days.map(day => Promise.all(day.map(toItem)))) }
  if (!isSensible(trip))
    throw new Error('its answer has nothing to do with the question')
  return trip
}

async function toItem(item: Item): Promise<ProposalItem> {
  switch (item.type) {
    case 'place': return placeOrText(item)
    case 'todo': return { type: 'todo', list: item.list.map(name => ({ name })) }
    case 'food': return { type: 'food', list: item.list.map(food => ({ ...food, image: foodPicture(food.name) })) }
    case 'text':
    case 'money': return item
  }
}

/** A place that nobody can find on a map stays as a text. */
async function placeOrText({ name, city, time, note }: Extract<Item, { type: 'place' }>): Promise<ProposedPlace | ProposalItem> {
  const told = [time, note].filter(Boolean).join('\n')
  // The search is asked only when the tables don't know the name, and the first of its five hits
  // that passes `isSame` is taken.
  const spot = spotCalled(name, city) ?? (await services.places.search({ text: name, city: resolveCity(city), size: 5 })).find(spot => isSame(spot, name, city))
  if (!spot)
    return { type: 'text', note: [name, told].filter(Boolean).join('\n') }
  // The id alone isn't trusted to mean a place of the tables: the name must agree as well before
  // its picture is used.
  const known = sights.find(sight => sight.id === spot.id && sight.name === spot.title)
  return proposedSpot(spot, told, known ? pictures.place(known.id) : '')
}

/** Models call places as people do: 故宫, 兵马俑. */
function spotCalled(name: string, town: string): Spot | undefined {
  const city = resolveCity(town)
  // With the city known, shorter names such as 钟楼 count too, and long ones with one wrong letter.
  const [mention] = findNames(name, ['sight'], localNames(city ? [city] : []))
  // The mention must cover the whole name; if only a part of it is known, the search decides.
  // Among namesakes the one in the given city wins, or the first if the city is unknown.
  const sight = mention?.word === name ? mention.named.flatMap(one => one.kind === 'sight' ? [one.sight] : []).find(sight => !city || sight.city_code === city.code) : undefined
  return sight && spotOf(sight)
}

/** The search always has something to offer: it must be what was meant, and where it was meant. */
function isSame({ title, city, label }: Spot, name: string, town: string): boolean {
  const there = resolveCity(town)
  // 国家体育场 is held by the title 国家体育场（鸟巢）, and 国家体育场北门 holds what stands before its bracket, so
  // both pass. A town that can't be resolved rules nothing out.
  return label !== '城市' && (!there || there.name === city) && (title.includes(name) || name.includes(title) || name.includes(title.split('（')[0]!))
}

/**
 * Only the exact name of a dish on record gets a picture.
 */
function foodPicture(name: string): string {
  const dish = dishes.find(dish => dish.name === name)
  return dish ? pictures.food(dish.id) : ''
}
