import type { Ref } from 'vue'
import { inject, nextTick, onMounted } from 'vue'
import { onHide, scrollerKey, storage } from '@/kit'

interface Feed {
  page: number
  getData: (reset?: boolean) => Promise<void> | false
}

interface Place {
  feed: number
  pages: number
  /** The uppermost card in view and how far below the edge it begins, in px. */
  card: string
  top: number
}

/** Where a reader without an account last stood. */
let left: Place | undefined

/** Signing in closes every page, the home included: the new home goes to the card that its reader was looking at. */
export function useFeedPlace(current: Ref<number>, feed: Ref<Feed | null | undefined>) {
  const scroller = inject(scrollerKey, undefined)
  const place = storage.get('token') ? left : undefined
  left = undefined

  const cards = () => [...scroller?.area.value?.querySelectorAll<HTMLElement>(`[data-feed="${current.value}"] [data-card]`) ?? []]
  const topOf = (card: HTMLElement) => card.getBoundingClientRect().top - scroller!.area.value!.getBoundingClientRect().top

  onHide(() => {
    const card = !storage.get('token') && scroller?.area.value?.scrollTop ? cards().find(card => topOf(card) > 0) : undefined
    left = card && { feed: current.value, pages: feed.value?.page ?? 1, card: card.dataset.card!, top: topOf(card) }
  })

  async function goTo({ pages, card: id, top }: Place) {
    const found = () => cards().find(card => card.dataset.card === id)
    let loaded = feed.value?.getData(true)
    while (loaded) {
      await loaded
      await nextTick()
      loaded = !found() && feed.value!.page < pages && feed.value!.getData()
    }
    const card = found()
    if (card)
      scroller!.area.value!.scrollBy({ top: topOf(card) - top, behavior: 'instant' })
  }

  if (place) {
    current.value = place.feed
    onMounted(() => goTo(place))
  }
}
