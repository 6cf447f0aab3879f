import type { ShallowRef } from 'vue'
import { ref } from 'vue'
import { onPageScroll } from '@/kit'

type Part = Readonly<ShallowRef<HTMLElement | null>>

/** Tabs that stay at the top of a page and follow its parts. */
export function useSections(tabs: Part, parts: Part) {
  const choose = ref(0)
  /** The part that was tapped stays chosen, even where the page ends before it is on top. */
  let jumps = false

  onPageScroll(() => {
    const edge = tabs.value?.getBoundingClientRect().bottom
    if (jumps || edge === undefined)
      return void (jumps = false)
    choose.value = Math.max(0, [...parts.value!.children].findLastIndex(part => part.getBoundingClientRect().top < edge + 40))
  })

  function select(index: number) {
    choose.value = index
    jumps = true
    parts.value?.children[index]?.scrollIntoView({ block: 'start', behavior: 'instant' })
  }

  return { choose, select }
}
