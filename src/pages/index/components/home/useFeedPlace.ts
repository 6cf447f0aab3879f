import type { Ref } from 'vue'
import { inject, nextTick, onMounted } from 'vue'
import { onHide, onUnload, scrollerKey, storage, usePage } from '@/kit'

interface Feed {
  page: number
  loadIng: boolean
  getData: (reset?: boolean) => Promise<void> | false
}

interface Place {
  feed: number
  pages: number
  /** The card that was tapped, or the uppermost in view, and how far below the edge it begins, in px. */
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

  let tapped: HTMLElement | null = null
  const remember = ({ target }: Event) => { tapped = target instanceof Element ? target.closest('[data-card]') : null }
  onMounted(() => scroller?.area.value?.addEventListener('click', remember, true))

  function keepPlace() {
    const shown = !storage.get('token') && scroller?.area.value?.scrollTop ? cards().filter(card => topOf(card) + card.offsetHeight > 0) : []
    const card = shown.find(card => card === tapped) ?? shown[0]
    left = card && { feed: current.value, pages: feed.value?.page ?? 1, card: card.dataset.card!, top: topOf(card) }
  }

  onHide(keepPlace)
  // A like on a card leads to the login page straight away; a covered home has kept its place before.
  const { visible } = usePage()
  onUnload(() => visible.value && keepPlace())

  async function goTo({ pages, card: id, top }: Place) {
    await feed.value?.getData(true)
    for (let page = 0; feed.value && page < feed.value.page && feed.value.page < pages;) {
      page = feed.value.page
      await feed.value.getData()
      // With its end in view, the feed may have been loading that page by itself.
      while (feed.value?.loadIng)
        await new Promise(requestAnimationFrame)
    }
    await nextTick()
    const card = cards().find(card => card.dataset.card === id)
    if (!card)
      return
    // Cards take their true heights as they come near, within a few frames.
    for (let frame = 0; frame < 6; frame++) {
      scroller!.area.value!.scrollBy({ top: topOf(card) - top, behavior: 'instant' })
      await new Promise(requestAnimationFrame)
    }
  }

  if (place) {
    current.value = place.feed
    onMounted(() => goTo(place))
  }
}
