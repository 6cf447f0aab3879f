/*
 * Answers a request by its kind: a wish is planned, a note is read into a trip, and a text or a
 * web page gives a list of places. For these, `workOut` offers two ways, one through the language
 * model and one through the facts on record, and `withModel` decides which goes first and when the
 * other takes over. `Refusal` steers this: it carries words for the user, while other errors mean
 * that a way has failed.
 */
import type { NotePlace } from '@contract/calls/tools'
import type { PlanProposal, ProposedPlace } from '@contract/records/proposal'
import type { TaskKind } from '../data/plans/tasks'
import type { Asker } from '../fairLine'
import type { ModelSettings } from './model/ask'
import { linkIn, readPage } from '../services/webPage'
import { hasModel, hasReadyModel, NoAnswer } from './model/ask'
import { planWithModel, readWithModel } from './model/proposal'
import { readWithMap } from './reader/lookUp'
import { Refusal } from './refusal'
import { planTrip } from './trip'

interface Outcome { name: string, result: PlanProposal | NotePlace[] }
const named = (result: PlanProposal): Outcome => ({ name: result.name, result })

/** The language model answers where there is one; when it fails, or without it, the facts on record do. While it is silent, it is asked only for what they refuse. */
async function withModel<Answer>(settings: ModelSettings, ask: () => Promise<Answer>, otherwise: () => Promise<Answer>): Promise<Answer> {
  if (await hasReadyModel(settings)) {
    try {
      return await ask()
    }
    catch (error) {
      // A refusal is an answer in itself, so the facts aren't asked to overrule it.
      if (error instanceof Refusal)
        throw error
      // `NoAnswer` has been told to the health service where it arose; what remains is an answer
      // of the wrong shape or one that doesn't fit the question.
      if (!(error instanceof NoAnswer))
        console.warn('The language model gave no answer that makes sense:', (error as Error).message)
      return otherwise()
    }
  }
  return otherwise().catch((refusal) => {
    if (!hasModel(settings) || !(refusal instanceof Refusal))
      throw refusal
    // The wait may end in nothing: then the first refusal, which has a reason to tell, is thrown
    // instead of the model's failure.
    return ask().catch((error) => { throw error instanceof Refusal ? error : refusal })
  })
}

/** Works out what somebody asked for; throws a `Refusal` that says why when there is no answer. */
export async function workOut(kind: TaskKind, content: string, settings: ModelSettings, who?: Asker['who']): Promise<Outcome> {
  switch (kind) {
    case 'wish':
      return named(await withModel(settings, () => planWithModel(settings, content), () => planTrip(content)))
    case 'note':
      // A text without a trip leaves `trip` undefined, and `some` turns that into the `Refusal`
      // that lets `withModel` go on to a silent model.
      return named(await withModel(settings, () => readWithModel(settings, content), async () => some((await readWithMap(content, 'trip', who)).trip)))
    case 'places':
      return { name: '', result: await findPlaces(content, settings, who) }
    case 'page': {
      const link = linkIn(content)
      if (!link)
        throw new Refusal('没有找到可以打开的链接')
      const page = await readPage(link)
      if (!page)
        throw new Refusal('这个链接的内容读不到')
      return { name: page.title.slice(0, 40), result: await findPlaces(page.text, settings, who) }
    }
    case 'list':
      throw new Refusal('当前版本不再支持这种识别')
  }
}

async function findPlaces(text: string, settings: ModelSettings, who?: Asker['who']): Promise<NotePlace[]> {
  return withModel(settings, async () => some(placesOf(await readWithModel(settings, text))), async () => some((await readWithMap(text, 'places', who)).places))
}

function some<Found extends PlanProposal | NotePlace[]>(found: Found | undefined): Found {
  if (!found || (Array.isArray(found) && !found.length))
    throw new Refusal('没有在这段文字里找到认识的地点')
  return found
}

/**
 * Days are flattened in their order, so a place that is visited on two days comes twice.
 */
function placesOf({ journey }: PlanProposal): NotePlace[] {
  return journey.flat().filter((item): item is ProposedPlace => item.type === 'location').map(({ name, province, city, district, latitude, longitude, group, note }) => ({
    title: name,
    old_name: name,
    address: [province, city, district, name].join(''),
    province,
    city,
    district,
    location: { lat: latitude, lng: longitude },
    label: group,
    note,
    price: '',
    startTime: '',
  }))
}
