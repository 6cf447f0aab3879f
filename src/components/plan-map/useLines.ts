import type { Stop } from './stops'
import type { Way } from './ways'
import { pointOf } from '@contract/records/point'
import { computed, onScopeDispose, ref, shallowReactive, watch } from 'vue'
import { toast } from '@/kit'
import { findWay, pairText, straightWay } from './ways'

/** Straight, on foot, by car. */
export type LineMode = 0 | 1 | 2

/** Questions on their way at the same time. */
const AT_ONCE = 4

/**
 * The lines from stop to stop. What is drawn follows from the stops and from the ways known so far: an answer
 * finds its place whenever it comes, and none is asked for twice.
 */
export function useLines(stops: () => readonly Stop[], isShown: () => boolean) {
  const linkShow = ref(false)
  const lineMode = ref<LineMode>(0)
  /** Ways by road, with "none" where there is no way. */
  const known = shallowReactive(new Map<string, Way | 'none'>())

  const legs = computed(() => {
    const ends = stops().flatMap(({ id, data, point }, place) => {
      const end = pointOf(data) ?? point
      return end ? { id, end, place } : []
    })
    return ends.slice(1).map(({ end: to, place }, at) => {
      const { id, end: from, place: before } = ends[at]!
      return { id, from, to, straight: straightWay(from, to), toNext: place === before + 1 }
    })
  })
  type Leg = typeof legs.value[number]
  const keyOf = ({ from, to }: Leg, mode = lineMode.value) => `${mode} ${pairText(from)} ${pairText(to)}`

  const drawn = computed(() => (linkShow.value ? legs.value : []).flatMap((leg) => {
    const way = lineMode.value ? known.get(keyOf(leg)) : leg.straight
    return way && way !== 'none' ? { leg, way } : []
  }))

  /** To the next stop, by the one where each begins. A way past a stop without a position tells nothing of how far that one is. */
  const ways = computed(() => new Map(drawn.value.filter(({ leg }) => leg.toNext).map(({ leg, way }) => [leg.id, way])))

  /** Answers of an older round are kept, and nothing more is said of them. */
  let round = 0
  onScopeDispose(() => round++)

  async function ask(mode: 1 | 2) {
    const mine = ++round
    const unknown = new Map(legs.value.filter(leg => !known.has(keyOf(leg))).map((leg): [string, Leg] => [keyOf(leg), leg]))
    const questions = unknown.entries()
    if (unknown.size)
      toast('开始运算')

    async function next() {
      for (const [key, { from, to }] of questions) {
        const way = await findWay(from, to, mode === 1 ? 'walking' : 'driving')
        if (way === 'signedOut')
          round++
        else if (way !== 'lost')
          known.set(key, way)
        if (mine !== round)
          return
      }
    }
    await Promise.all(Array.from({ length: AT_ONCE }, next))
    if (mine === round)
      report()
  }

  function report() {
    const lost = legs.value.filter(leg => !known.has(keyOf(leg))).length
    const without = legs.value.length - drawn.value.length
    toast(lost ? `网络异常，${lost}段路线没有算出` : without ? `路线规划完毕，${without}段没有路线` : '路线规划完毕')
  }

  /** All that the drawing depends on, in a word. It stands still while nobody looks. */
  const wanted = computed<string>(before => !isShown()
    ? before ?? ''
    : linkShow.value ? `${lineMode.value} ${legs.value.map(leg => keyOf(leg)).join()}` : '')

  watch(wanted, (is) => {
    round++
    if (is && !legs.value.length)
      toast('需要两个以上地点才能运算')
    else if (is && lineMode.value)
      void ask(lineMode.value)
  })

  return { linkShow, lineMode, ways, lines: computed(() => drawn.value.map(({ way }) => way)) }
}
