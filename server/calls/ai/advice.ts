/*
 * Suggests what to eat and see, for the cities of a plan or for one city by name. Both calls first
 * resolve a name to a city of the gazetteer, then pick from the bundled tables by its code. The
 * language model is asked only for food, and only where the tables have no dish of that city.
 */
import type { Advice, aiCalls } from '@contract/calls/ai'
import type { City } from '@contract/records/city'
import type { Database } from '../../data/database'
import type { Handlers } from '../handler'
import { z } from 'zod'
import { placesOf } from '../../data/places/places'
import { readSubjects } from '../../data/plans/plans'
import { mayRead } from '../../data/plans/rights'
import { pictures } from '../../pictures/urls'
import { ask, hasModel, hasReadyModel } from '../../planner/model/ask'
import { resolveCity, shortName } from '../../services/gazetteer/cities'
import { dishes, sights } from '../../services/gazetteer/tables'
import { onPlan } from '../guards'
import { ok, refuse, signedIn } from '../handler'

/** For cities without a dish on record. */
const foodTask = '用户告诉你一个中国城市。用中文写出当地最值得吃的正餐、小吃和特产，各两三样，每样一行，写明大概价格和特点，不要编造店名。只回答JSON：{"advice":"…"}'
/**
 * An answer of another shape or without text fails here, and counts as none.
 */
const foodAdvice = z.object({ advice: z.string().trim().min(1).max(3000) })

export const adviceHandlers: Handlers<Pick<typeof aiCalls, 'ai/Suggest getData' | 'ai/Plan foodHot'>> = {
  'ai/Suggest getData': onPlan(mayRead, ok([]), async ({ db }, { plan_id }) => {
    // The keywords are what the plan already mentions; adviceFor leaves out the sights named in
    // them.
    const { cities, keywords } = await readSubjects(db, plan_id)
    const told = await Promise.all(cities
      .map(resolveCity)
      .filter(city => city !== null)
      .map(async city => ({ city_name: shortName(city), ai_list: await adviceFor(db, city, keywords) })))
    return ok(told.filter(({ ai_list }) => ai_list.length > 0))
  }),

  'ai/Plan foodHot': signedIn(async ({ settings }, { province_name, city_name }) => {
    // A city name that can't be resolved falls back to the province's, which may itself be that of
    // a city.
    const city = resolveCity(city_name) ?? resolveCity(province_name)
    const eaten = dishes.filter(dish => dish.city_code === city?.code)
    // Without a model there is nobody left to ask about a city that has no dishes, so the refusal
    // is final. Below, a model that isn't ready or fails asks the user to try again later.
    if (!city || (!eaten.length && !hasModel(settings)))
      return refuse('还没有收录这里的美食')
    if (!eaten.length) {
      const answer = await hasReadyModel(settings) ? await ask(settings, foodTask, city.province + city.name, foodAdvice).catch(() => undefined) : undefined
      return answer ? ok(answer.advice) : refuse('暂时没有建议，请稍后再试')
    }
    const kinds = [['早上吃', '早餐'], ['坐下来吃', '正餐'], ['路上吃', '小吃'], ['歇脚时吃', '点心'], ['带回家', '特产']] as const
    // Each kind starts with its title, so a list of length 1 has no dishes and is dropped in the
    // next line.
    const told = kinds.map(([title, kind]) => [title, ...eaten.filter(dish => dish.kind === kind).map(({ name, price, note }) => `${name}（约${price}元）：${note}`)])
    return ok(told.filter(lines => lines.length > 1).map(lines => lines.join('\n')).join('\n\n'))
  }),
}

/** What the city is best known for and the plan has not thought of. */
async function adviceFor(db: Database, { code }: City, keywords: string): Promise<Advice[]> {
  // The filter makes a new array, so sorting it leaves the shared table in its order.
  const seen = sights.filter(sight => sight.city_code === code && !keywords.includes(sight.name)).sort((a, b) => b.hot - a.hot).slice(0, 3)
  // A sight's page is opened by the id of its place, not its own, so sights without a place are
  // left out below.
  const placeIds = await placesOf(db, seen.map(({ id }) => id))
  const eaten = dishes.filter(dish => dish.city_code === code).slice(0, 3)
  const link = (advice: Pick<Advice, 'name' | 'name_note' | 'icon_image' | 'path'>, index: number): Advice =>
    ({ ...advice, is_hot: index === 0 ? 1 : 0, jump_type: 'path', appid: '' })
  // At most three dishes, then at most three sights. Only the first of all is marked hot: a sight,
  // if the city has no dishes.
  return [
    ...eaten.map(({ id, name, kind }) => ({ name, name_note: kind, icon_image: pictures.food(id), path: `/pages/city/food?city_code=${code}&foodId=${id}` })),
    ...seen.filter(({ id }) => placeIds.has(id)).map(({ id, name, label }) => ({ name, name_note: label, icon_image: pictures.place(id), path: `/pages/travels/location/info?id=${placeIds.get(id)}` })),
  ].map(link)
}
