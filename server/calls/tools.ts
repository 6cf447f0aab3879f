/*
 * Bundles helpers around places: addresses for coordinates, weather, pictures, and notes from
 * which places are read. A picture search prefers a stored copy, and a web address can get its
 * copy later through setCosImage. Notes are handed to background tasks, so the starting calls
 * answer at once and the client looks for results through the list and info calls.
 */
import type { NotePlace, toolCalls } from '@contract/calls/tools'
import type { TaskKind } from '../data/plans/tasks'
import type { Handlers } from './handler'
import { pointOf } from '@contract/records/point'
import { copyOf, keepCopy, rememberWebPicture } from '../data/places/foundPictures'
import { listTasks, readTask, removeTask } from '../data/plans/tasks'
import { resumeTasks, startTask } from '../planner/tasks'
import { services } from '../services'
import { storePrefix } from '../services/bucket'
import { resolveCity } from '../services/gazetteer/cities'
import { linkIn } from '../services/webPage'
import { pictureShelf } from '../uploads/pictureShelf'
import { tooOften } from './guessing'
import { ok, refuse, signedIn } from './handler'
import { isTooFast } from './pace'

/** Places are looked for in a text, or in a page on the web. */
const noteKinds: TaskKind[] = ['places', 'page']
/**
 * What the client receives for a task status; a finished task is sent as 1.
 */
const noteStatuses = { running: 2, done: 1, failed: 3 } as const

export const toolHandlers: Handlers<typeof toolCalls> = {
  'tools/Map decodeGps': async (_, { lat, lng }) => {
    const found = await services.geocoder.addressOf({ latitude: lat, longitude: lng })
    if (!found)
      return ok({ code: 0 as const })
    // The title is taken out of data, whereas the address is sent twice, on its own and inside
    // data.
    const { title, ...data } = found
    return ok({ code: 1 as const, title, address: data.address, data })
  },

  // Nothing on this machine knows where a network address belongs.
  'tools/Common ipInfo': () => ok({ city: '' }),

  'tools/Weather getAddressWeather': async (_, { province_name, city_name }) => {
    // An unknown city falls back to its province, so the answer names the resolved city and not
    // the one asked for.
    const city = resolveCity(city_name) ?? resolveCity(province_name)
    if (!city)
      return refuse('没有找到这个城市的天气')
    const { isEstimate, now, days } = await services.weather.forecast(city)
    return ok({ observe: now, cityInfo: { province_name: city.province, city_name: city.name }, is_estimate: isEstimate, forecast_24h: days })
  },

  'tools/Dowimg getFileImage': signedIn(async ({ db, settings }, { model }) => {
    const { address_name, address, city } = model
    // The place's name is preferred to its address, and missing values become '' because the
    // search is given strings.
    const found = await services.pictures.find({
      name: String(address_name || address || ''),
      city: String(city ?? ''),
      point: pointOf(model),
    }, pictureShelf({ db, settings }))
    if (!found)
      return ok({ status: '' as const, url: '' })
    // A picture already in the store needs no lookup of a copy.
    if (found.stored)
      return ok({ status: 'cache' as const, url: found.url })
    const copy = await copyOf(db, found.url)
    if (copy)
      return ok({ status: 'cache' as const, url: copy })
    // Reached only when no copy is known. The address is remembered before it is sent out as
    // 'web'.
    await rememberWebPicture(db, found.url)
    return ok({ status: 'web' as const, url: found.url })
  }),

  'tools/Dowimg setCosImage': signedIn(async ({ db, settings }, { web_image, cos_image }) =>
    cos_image.startsWith(storePrefix(settings)) && await keepCopy(db, web_image, cos_image) ? ok(true) : refuse('图片地址有误')),

  'tools/Xiaohongshu xiaohongshu': signedIn(async (office, { str, key }) => {
    const link = linkIn(str)
    if (!link)
      return refuse('没有找到可以打开的链接')
    // Checked after the link, so a text without one is refused before the pace is looked at.
    // textToMap uses the same 'task' pace.
    if (await isTooFast(office, 'task'))
      return tooOften
    await startTask(office, { userId: office.me.id, kind: 'page', content: link.href }, key)
    return ok(true, '已开始解析')
  }),

  'tools/Xiaohongshu textToMap': signedIn(async (office, { str, name, key }) => {
    if (await isTooFast(office, 'task'))
      return tooOften
    await startTask(office, { userId: office.me.id, kind: 'places', content: str, name }, key)
    return ok(true, '已开始解析')
  }),

  'tools/Xiaohongshu getMyList': signedIn(async (office, { page, search }) => {
    // Awaited before the list is read, so that changes it makes to the tasks can show in this
    // answer.
    await resumeTasks(office, office.me.id)
    const tasks = await listTasks(office.db, office.me.id, noteKinds, { page, search })
    // For a failed task the reason comes first and the whole title is cut to 60 characters, so the
    // cut falls on the end. Otherwise a given name stays whole and only content is shortened.
    return ok(tasks.map(({ id, kind, status, name, content, reason }) => ({
      id,
      // A list has no other place to say what went wrong.
      title: status === 'failed' ? `${reason}：${name || content}`.slice(0, 60) : name || content.slice(0, 60),
      group: kind === 'page' ? 'xiaohongshu' as const : 'text' as const,
      status: noteStatuses[status],
    })))
  }),

  'tools/Xiaohongshu getInfo': signedIn(async ({ db, me }, { id }) => {
    // Limited to the user's own tasks of the two note kinds. One without a result yet gives an
    // empty list, not a refusal.
    const task = await readTask(db, me.id, id, noteKinds)
    return task ? ok({ map_json: task.result ? JSON.parse(task.result) as NotePlace[] : [] }) : refuse('没有找到这条记录')
  }),

  'tools/Xiaohongshu removeData': signedIn(async ({ db, me }, { id }) =>
    await removeTask(db, me.id, id, noteKinds) ? ok(true, '移除成功') : refuse('没有找到这条记录')),
}
