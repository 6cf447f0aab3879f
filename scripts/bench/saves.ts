/*
 * Measures how fast the servers read and save heavy plans. Each client first creates a plan of its
 * own, then repeats its read or its save, the next call starting when the last is answered.
 * Processor time and memory come from the servers themselves, through `load`.
 */
import type { Servers } from './servers'
import { heavyPlan } from './plan'
import { client, toBody, within } from './servers'

const CLIENTS = 16
const SECONDS = 5

/** Lets every client repeat its call for some seconds and tells rate and latencies. */
async function measure({ load }: Servers, calls: (() => Promise<unknown>)[], seconds = SECONDS) {
  const times: number[] = []
  const { processor } = await load()
  const start = performance.now()
  const end = start + seconds * 1000
  await Promise.all(calls.map(async (call) => {
    // The clock is looked at before a call, so the last ones end after `end`; the rate therefore
    // divides by the time that really passed.
    while (performance.now() < end) {
      const before = performance.now()
      await call()
      times.push(performance.now() - before)
    }
  }))
  const passed = performance.now() - start
  const used = (await load()).processor - processor
  return { 'a second': Math.round(times.length / passed * 1000), 'half within': within(times, 0.5), '95 % within': within(times, 0.95), '99 % within': within(times, 0.99), 'processor each': `${(used / times.length).toFixed(2)} ms` }
}

/** Reads and saves of a heavy plan by many clients at once. */
export async function benchSaves(servers: Servers): Promise<void> {
  const clients = await Promise.all(Array.from({ length: CLIENTS }, async (_, n) => {
    const post = client(servers)
    const plan = heavyPlan(n)
    // The client hands back at most the first 200 bytes, so this answer has to fit in them to be
    // parsed.
    const created = JSON.parse(await post('plan/Plan/editPlan', toBody({ model: plan })))
    const read = toBody({ plan_id: created.data })
    const save = toBody({ model: { ...plan, id: created.data } })
    return { read: () => post('plan/Plan/getData', read), save: () => post('plan/Plan/editPlan', save) }
  }))
  const reads = clients.map(({ read }) => read)
  const saves = clients.map(({ save }) => save)
  // A first second of both kinds whose figures are dropped, so that connections and servers are
  // warm before the counting.
  await measure(servers, [...reads, ...saves], 1)
  const rows = { reads: await measure(servers, reads), saves: await measure(servers, saves) }
  const { memory } = await servers.load()
  console.log(`${CLIENTS} clients, a plan has ${Math.round(toBody(heavyPlan(0)).length / 1000)} KB, ${Math.round(memory / 2 ** 20)} MB`)
  console.table(rows)
}
