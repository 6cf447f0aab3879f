import type { InventoryValue, PlanItemRecord, SubItem, TickRecord } from '@contract/records/plan'
import { reactive, ref } from 'vue'
import { useLatest } from '@/composables/useLatest'
import { useLost } from '@/composables/useLost'
import { bigStorage, createQueue, lineIsBack, storage } from '@/kit'
import { api, atHand, isLost, ownId, whenSignedIn } from '@/utils/core/fun'

type TicksName = `form:${number}:ticks ${number | string}`

declare module '@/kit/storage/keys' {
  interface BigStored {
    /** Taps of an account in a plan that the server doesn't have yet, in their order. */
    [name: TicksName]: UnsentTick[]
  }
}

type Tick = TickRecord[string][number]
interface Checklist { temp_id: string, value: InventoryValue }
type Item = PlanItemRecord | SubItem

/**
 * The entry that each tick stands at now: its own, or, when the author has moved that one,
 * the nearest of the same name. Ticks of entries that are gone stand nowhere.
 */
export function placeTicks(entries: { name: string }[], ticks: Tick[]): Map<number, Tick> {
  const placed = new Map<number, Tick>()
  const moved = ticks.filter((tick) => {
    const stays = entries[tick.index]?.name === tick.name
    if (stays)
      placed.set(tick.index, tick)
    return !stays
  })
  for (const tick of moved) {
    const [nearest] = entries
      .flatMap(({ name }, index) => name === tick.name && !placed.has(index) ? [index] : [])
      .sort((a, b) => Math.abs(a - tick.index) - Math.abs(b - tick.index))
    if (nearest !== undefined)
      placed.set(nearest, tick)
  }
  return placed
}

interface UnsentTick { temp_id: string, index: number, name: string, tick: Tick, isOk: boolean, /** Of two taps on one entry, the later one has the higher number. */ at: number }

let latest = 0
const nextTap = () => latest = Math.max(Date.now(), latest + 1)

const keyOf = ({ temp_id, index, name }: Pick<UnsentTick, 'temp_id' | 'index' | 'name'>) => `${temp_id} ${index} ${name}`
/** The plan's page and that of its checklists keep in one place what waits. */
const inTurn = createQueue()
/** One after another, from whichever page: the server keeps the last word. */
const sendInTurn = createQueue()

/** Earlier versions kept no numbers. */
const readKept = async (name: TicksName): Promise<UnsentTick[]> => (await bigStorage.get(name) || []).map((tick: UnsentTick) => ({ ...tick, at: tick.at || 1 }))

/** What a reader has ticked off a plan's checklists: his own ticks, which the plan never learns of. */
export function useTicks(planId: () => number | string) {
  const record = ref<TickRecord>({})
  /** Taps hold until a load that began after they were saved. */
  const taps = reactive(new Map<string, { isOk: boolean, saved: boolean }>())

  // People pack in cellars and on trains, and close the app there.
  const unsent = new Set<UnsentTick>()
  /** The last tap on each entry that this page knows of. */
  const known = new Map<string, number>()
  /** Of those that were tapped or sent since they were kept last, up to which tap. */
  const changed = new Map<string, number>()
  const keptAs = ownName()
  void takeUp()

  async function ownName(): Promise<TicksName | undefined> {
    const user = storage.get('keptFor') || await ownId()
    return user ? `form:${user}:ticks ${planId()}` : undefined
  }

  /** What waits since the app was closed, or was tapped on the other page. */
  async function takeUp() {
    const name = await keptAs
    const kept = name ? await inTurn(() => readKept(name)) : []
    kept.filter(tick => tick.at > (known.get(keyOf(tick)) ?? 0)).forEach(save)
  }

  async function keep() {
    const to = await keptAs
    return to && inTurn(async () => {
      const others = (await readKept(to)).filter(tick => tick.at > (changed.get(keyOf(tick)) ?? 0))
      const isOwn = (tick: UnsentTick) => changed.has(keyOf(tick)) && !others.some(other => keyOf(other) === keyOf(tick))
      const waiting = [...others, ...[...unsent].filter(isOwn)]
      changed.clear()
      await (waiting.length ? bigStorage.set(to, waiting) : bigStorage.remove(to))
    })
  }

  const atHandAs = `ticks ${planId()}`
  /** Without a line, what was packed before stays ticked. */
  async function showKept() {
    const known = record.value
    const kept = await atHand.find(atHandAs) as TickRecord | undefined
    if (kept && record.value === known)
      record.value = kept
  }

  const ask = useLatest(() => atHand.meanwhile(api.post('plan/Cache', 'getInventory', { plan_id: planId() }), showKept))

  const lost = useLost(load)

  async function load() {
    void takeUp()
    const told = [...taps].filter(([, tap]) => tap.saved)
    const reply = await ask()
    lost.value = !!reply && isLost(reply)
    if (lost.value)
      await showKept()
    if (reply?.code !== 1)
      return
    record.value = Array.isArray(reply.data.data_json) ? {} : reply.data.data_json
    if (Object.keys(record.value).length)
      void atHand.keep(atHandAs, record.value)
    else
      atHand.drop(atHandAs)
    for (const [key, tap] of told) {
      if (taps.get(key) === tap)
        taps.delete(key)
    }
  }

  function tickedList({ temp_id, value }: Checklist): InventoryValue {
    const placed = placeTicks(value.list, record.value[temp_id] ?? [])
    const list = value.list.map((entry, index) => ({
      ...entry,
      isOk: taps.get(keyOf({ temp_id, index, name: entry.name }))?.isOk ?? (placed.has(index) || entry.isOk),
    }))
    return { ...value, list }
  }

  /** The item with the reader's ticks in its checklists. */
  function ticked<Given extends Item>(item: Given): Given {
    if (item.type === 'inventory')
      return { ...item, value: tickedList(item) }
    if ('link' in item && item.link.some(linked => linked.type === 'inventory'))
      return { ...item, link: item.link.map(ticked) }
    return item
  }

  function save(made: UnsentTick) {
    const { temp_id, tick, isOk } = made
    const plan_id = planId()
    const key = keyOf(made)
    taps.set(key, { isOk, saved: false })
    const tap = taps.get(key)!
    // His last word counts, also when the one before had to wait for his login.
    unsent.forEach(old => keyOf(old) === key && unsent.delete(old))
    unsent.add(made)
    known.set(key, made.at)
    changed.set(key, made.at)
    // The phone's clock may have been set back since.
    latest = Math.max(latest, made.at)
    void keep()
    whenSignedIn(() => {
      void sendInTurn(async () => {
        const writer = await keptAs
        const ask = async () => writer && await ownName() !== writer
          ? { code: 401 }
          : api.post('plan/Cache', 'editInventory', { plan_id, change: { ...tick, temp_id, isOk } })
        let reply = await ask()
        for (; isLost(reply); reply = await ask())
          await lineIsBack()
        // He has signed out since, and somebody else may have signed in: it waits for him.
        if (reply.code === 401)
          return
        tap.saved = true
        unsent.delete(made)
        changed.set(key, Math.max(changed.get(key) ?? 0, made.at))
        await keep()
        if (!unsent.size)
          void load()
      })
    })
  }

  /** Ticks an entry, or takes its tick away. */
  function toggle(list: Checklist, index: number) {
    const entry = tickedList(list).list[index]
    if (!entry)
      return
    const { temp_id } = list
    const { name } = entry
    const tick = placeTicks(list.value.list, record.value[temp_id] ?? []).get(index) ?? { index, name }
    save({ temp_id, index, name, tick, isOk: !entry.isOk, at: nextTap() })
  }

  return { load: () => whenSignedIn(load), ticked, toggle }
}

export type Ticks = ReturnType<typeof useTicks>
