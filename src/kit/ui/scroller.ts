import type { InjectionKey, Ref } from 'vue'

/** The nearest scroll area around a component; a page's body is one too. */
export const scrollerKey: InjectionKey<undefined | {
  area: Readonly<Ref<HTMLElement | null>>
  content: Readonly<Ref<HTMLElement | null>>
  /** Asks for what comes after the last row: a list's foot is in view. */
  reachEnd: () => void
}> = Symbol('scroller')
