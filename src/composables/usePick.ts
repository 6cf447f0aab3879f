import type { MapPlace } from '@contract/records/place'
import type { PlanItemRecord } from '@contract/records/plan'
import type { PageQuery, Stored } from '@/kit'
import type { Page } from '@/kit/pages/page'
import type { Question } from '@/store/questions'
import { onMounted } from 'vue'
import { push, storage, usePage } from '@/kit'
import { keepQuestions, questions } from '@/store/questions'

declare module '@/kit/storage/keys' {
  interface Stored {
    selectLocation: PickedPlace
  }
}

/** When the forms of a page hold what they had when the phone closed the app. */
export const restoring = new WeakMap<Page, Promise<unknown>>()
export const restored = (page: Page) => restoring.get(page) ?? Promise.resolve()

/**
 * Opens a page on which something is picked, and hands on what it left under the given key when the user comes back:
 * nothing when he changed his mind. Answers what was made of it. Only the page that asked takes it, also when the phone has closed it meanwhile and
 * it is built anew. What the question was about, such as a side of a journey, comes along; `of` names a form that is one of several.
 */
export function usePick<Key extends keyof Stored, About extends unknown[] = [], Taken = unknown>(key: Key, path: string, take: (picked: Stored[Key], ...about: About) => Taken, of = '') {
  const page = usePage()
  const isOurs = (question: Question) => question.route === page.route && question.key === key && question.of === of
  const others = () => questions().filter(question => !isOurs(question))

  async function takePicked(about: About): Promise<Awaited<Taken> | undefined> {
    keepQuestions(others())
    const picked = storage.get(key)
    storage.remove(key)
    return picked ? await take(picked, ...about) : undefined
  }

  const asked = questions().find(isOurs)
  if (asked)
    onMounted(() => restored(page).then(() => takePicked(asked.about as About)))

  return async (query: PageQuery = {}, ...about: About) => {
    storage.remove(key)
    keepQuestions([...others(), { route: page.route, of, key, about }])
    const back = new Promise<void>((resolve) => {
      const shown = () => {
        page.hooks.show.delete(shown)
        resolve()
      }
      page.hooks.show.add(shown)
    })
    if (!await push(path, query))
      return undefined
    await back
    return takePicked(about)
  }
}

/** The form of a page for which something was picked while the phone had closed the page: it takes that once it is open again. */
export function formAsking({ route }: Pick<Page, 'route'>): string | undefined {
  return questions().find(question => question.route === route && question.of && storage.get(question.key))?.of
}

export type PickedPlace = Partial<MapPlace> & { title?: string, image?: string }

/** The same for a place. `items` are those of the plan's day, to be seen on the map. */
export function usePlacePick<About extends unknown[] = []>(take: (place: PickedPlace, ...about: About) => unknown, of?: string) {
  const pick = usePick<'selectLocation', About>('selectLocation', '/pages/component/continuous', take, of)
  return (items?: PlanItemRecord[], ...about: About) => pick({ selectMode: 'single', ...items && { items } }, ...about)
}
