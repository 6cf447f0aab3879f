import type { Part, Parts } from './parts'
import { isSame } from './same'

/** Two versions that were made from the same one. */
export interface Versions {
  before: Parts
  /** The one that holds where both have changed the same. */
  first: Parts
  second: Parts
  /** Takes what one side has changed; where both did, the first one's holds, and the clash is told. */
  choose: <Value>(old: Value, own: Value, other: Value, onClash: () => void) => Value
  clash: (id: string, what: string) => void
}

/** All that was added, changed or put elsewhere since, and whatever holds it. */
function touchedIn({ all }: Parts, before: Parts): Set<string> {
  const touched = new Set<string>()
  for (const [id, part] of all) {
    if (isSame(part, before.all.get(id)))
      continue
    for (let at = id; at && !touched.has(at); at = all.get(at)!.holder)
      touched.add(at)
  }
  return touched
}

/** What two versions have together, each as the part of that version whose place it takes. */
export function findSpots({ before, first, second, choose, clash }: Versions): Map<string, Part> {
  const touched = new Map([first, second].map(side => [side, touchedIn(side, before)]))
  const spots = new Map<string, Part | undefined>()
  /** Those whose place depends on what is being found. */
  const waiting = new Set<string>()

  /** Whether one side has worked on what the other has removed, alone or with all that held it. */
  function isDisputed(side: Parts, without: Parts, id: string): boolean {
    const { holder } = side.all.get(id)!
    if (before.all.has(holder) && !without.all.has(holder) && isDisputed(side, without, holder))
      return true
    if (touched.get(side)!.has(id))
      clash(id, 'removed')
    return touched.get(side)!.has(id)
  }

  const isHeld = ({ holder }: Part) => !holder || (!waiting.has(holder) && Boolean(spotOf(holder)))

  function spotOf(id: string): Part | undefined {
    if (spots.has(id))
      return spots.get(id)
    waiting.add(id)
    const spot = findSpot(id)
    waiting.delete(id)
    // It may have been brought back meanwhile.
    if (!spots.has(id))
      spots.set(id, spot)
    return spots.get(id)
  }

  function findSpot(id: string): Part | undefined {
    const [old, own, other] = [before, first, second].map(({ all }) => all.get(id))
    if (own && other) {
      const list = choose(old?.list, own.list, other.list, () => clash(id, 'place'))
      const [wanted, instead] = list === own.list ? [own, other] : [other, own]
      // One side has put this below that, and the other that below this.
      if (waiting.has(wanted.holder)) {
        clash(id, 'place')
        return bringBack(own)
      }
      return [wanted, instead].find(isHeld) ?? bringBack(own)
    }
    const [part, side, without] = own ? [own, first, second] : [other!, second, first]
    const isRemoved = old && !(isDisputed(side, without, id) && side === first)
    return !isRemoved && isHeld(part) ? part : undefined
  }

  /** Each side can have removed the place that something has with the other: it stays with the first, and so does what holds it. */
  function bringBack(part: Part): Part {
    if (!isHeld(part))
      spots.set(part.holder, bringBack(first.all.get(part.holder)!))
    return part
  }

  for (const id of [...first.all.keys(), ...second.all.keys()])
    spotOf(id)
  return new Map([...spots].flatMap(([id, spot]) => spot ? [[id, spot]] : []))
}
