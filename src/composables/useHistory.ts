import type { City } from '@contract/records/city'
import type { Ref } from 'vue'
import { ref } from 'vue'
import { confirm, storage } from '@/kit'

interface Histories {
  searchPlanHistoryArr: string
  searchNoteHistoryArr: string
  searchCityArr: City
}

declare module '@/kit/storage/keys' {
  interface Stored {
    /** JSON text of the terms that plans were searched by last, newest first. */
    searchPlanHistoryArr: string
    /** The same of posts. */
    searchNoteHistoryArr: string
    /** The same of the cities picked last. */
    searchCityArr: string
  }
}

const mostRemembered = 10
const nameOf = (entry: string | City) => typeof entry === 'string' ? entry : entry.name

/** What the user searched or picked last, newest first. What is known already keeps its place. */
export function useHistory<Key extends keyof Histories>(key: Key) {
  type Entry = Histories[Key]
  const entries = ref(read()) as Ref<Entry[]>

  function read(): Entry[] {
    try {
      return JSON.parse(storage.get(key) || '[]')
    }
    catch {
      return []
    }
  }

  function remember(entry: Entry) {
    if (entries.value.some(known => nameOf(known) === nameOf(entry)))
      return
    entries.value = [entry, ...entries.value].slice(0, mostRemembered)
    storage.set(key, JSON.stringify(entries.value))
  }

  async function clear(question: string) {
    if (!await confirm({ content: question, confirmText: '清除', danger: true }))
      return
    entries.value = []
    storage.remove(key)
  }

  return { entries, remember, clear }
}
