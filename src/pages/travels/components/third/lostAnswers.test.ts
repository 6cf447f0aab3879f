// @vitest-environment happy-dom
import type { DayStructure, PlanDetail } from '@contract/records/plan'
import type { TestServer } from '../../../../../server/testing'
import { blankPlan, blankValue, insertItems, newDays, newItem, removeItem, shiftItem } from '@contract/records/plan'
import { connect } from '@tests/mountPage'
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import * as kit from '@/kit'
import { draftsOf } from '@/store/planDrafts'
import { freshServer } from '../../../../../server/testing'
import { createEditor } from './editor'
import { useDraft } from './useDraft'
import { useSaving } from './useSaving'

// Somebody edits a plan by random steps. His line loses calls and answers, the app closes, and a friend adds things to the same days.

const asked: string[] = []
/** What comes into the plan while he is asked, such as a picture that was looked up. */
let comeIn = () => {}
// Answers for the user in place of the real dialogs. `asked` collects the questions, so that a
// test can tell which ones came up.
vi.mock('@/kit', async original => ({
  ...await original<typeof kit>(),
  /** He takes up what he has left. */
  decide: async () => true,
  // `void` makes the answer undefined, which is no choice: `bringTogether` then gives up the
  // merge.
  choose: async ({ content }: { content: string }) => void asked.push(content),
  confirm: async ({ content }: { content: string }) => {
    asked.push(content)
    comeIn()
    // The question is counted before this, so the first one is refused and the later ones are
    // agreed to, until a test empties `asked`.
    return asked.length > 1
  },
}))

/** What becomes of his saves. */
let fate: 'arrives' | 'is lost' | 'gets no answer' = 'arrives'

/**
 * Gives a copy of the server whose saves fail as `fate` says. The given server stays as it is, so
 * what a test calls on it directly, like the friend's saves, isn't lost.
 */
function losing({ app, ...server }: TestServer) {
  const inject = async (request: { url: string }) => {
    const isSave = request.url.includes('editPlan')
    // A lost save never reaches the server, while one without an answer is handled there first.
    // Both throw the same error below, so the sender can't tell them apart.
    const reply = isSave && fate === 'is lost' ? undefined : await app.inject(request)
    if (isSave && fate !== 'arrives')
      throw new Error('no line')
    return reply
  }
  return { ...server, app: { inject } } as unknown as TestServer
}

const textsOf = ({ componentList }: DayStructure) => componentList.map(({ value }) => 'value' in value ? String(value.value) : '')
const isFriends = (text: string) => text.startsWith('f')
const textOf = (days: DayStructure[]) => days.map(day => textsOf(day).join(' ')).join(' | ')
/**
 * Leaves out the friend's texts but keeps the days apart: `1 f3 2 | 4` becomes `1 2 | 4`.
 */
const ownOf = (days: DayStructure[]) => days.map(day => textsOf(day).filter(text => !isFriends(text)).join(' ')).join(' | ')
const item = (value: string) => newItem({ ...blankValue('text'), value })

it('all that he saw last is stored in the end, and what the friend has added, and he is never asked about changes that nobody made', async () => {
  const server = await freshServer()
  connect(losing(server))
  // This phone has room for drafts.
  const { set } = kit.bigStorage
  // `set` was taken out before, as the mock would call itself otherwise.
  vi.spyOn(kit.bigStorage, 'set').mockImplementation((...given) => set(...given).then(() => true))

  for (let seed = 150; seed < 290; seed++) {
    let state = seed * 7919
    // The same seed gives the same rolls, and a failure names its seed. Seed 150 starts at
    // 1187850; its first `roll(2)` is 1504132528 % 2 = 0, the first day. A roll put in between
    // shifts all that follow.
    const roll = (sides: number) => (state = state * 48271 % 2147483647) % sides
    const who = `traveller ${seed}`
    const { call } = server.as(who)
    kit.storage.set('token', await server.tokenOf(who))
    const user = (await call('user/Info getUserIndexInfoSelf', {})).data!.id
    const key = crypto.randomUUID()
    const first = newDays(2)
    /** As soon as the server has it. */
    const stored = async () => (await call('plan/Plan getBegun', { key })).data!

    async function read(): Promise<any> {
      const { id, name, plan_json, version, updatetime } = (await call('plan/Plan getData', { plan_id: await stored() })).data as PlanDetail
      return { ...blankPlan(), id, name, plan_json, version, updatetime }
    }

    // One visit to the page, with a new editor. The scope holds the effects of the draft and of
    // saving, so that `close` can stop them; otherwise those of earlier visits would run on beside
    // the new ones.
    async function open() {
      const scope = effectScope()
      const editor = createEditor()
      const { draft, send } = scope.run(() => {
        const draft = useDraft(editor)
        return { draft, ...useSaving(editor, { readNewest: read, keepRest: draft.keepNow }) }
      })!
      editor.user.value = user
      const isStored = await draftsOf(user).findPlan(key)
      const { updatetime, ...plan } = isStored ? await read() : { ...blankPlan(), name: '湖边', plan_json: { list: first, map: {} } }
      if (!isStored)
        editor.key.value = key
      editor.open(plan)
      // Has to come after `open`, which replaces days and head and empties `sent`, and so would
      // wipe out what was restored.
      await draft.restore(updatetime)
      return { editor, send, keepNow: draft.keepNow, close: () => scope.stop() }
    }

    const told: string[] = []
    const friends: string[] = []
    let visit = await open()
    for (let step = 0; step < 14; step++) {
      const { editor } = visit
      const day = editor.days.value[roll(2)]!
      // Only own items are removed or shifted, so everything the friend has added must still be
      // there at the end. `textsOf` answers one text for each item, which lets the position serve
      // for both.
      const own = day.componentList.filter((_, at) => !isFriends(textsOf(day)[at]!))
      const address = { item: own[roll(own.length || 1)]?.temp_id ?? '' }
      // Adding and removing stand here twice and so come up twice as often as the others.
      const what = (['add', 'add', 'remove', 'remove', 'shift', 'close', 'friend'] as const)[roll(7)]!
      if (what === 'add')
        editor.edit(days => insertItems(days, { day: day.temp_id }, [item(String(step))]))
      if (what === 'remove')
        editor.edit(days => removeItem(days, address))
      if (what === 'shift')
        editor.edit(days => shiftItem(days, address, 1))
      // The friend can only add to a plan that has arrived. He starts from the stored days, not
      // from those in the editor, and saves under another key.
      if (what === 'friend' && await stored()) {
        const { list } = (await read()).plan_json
        friends.push(`f${step}`)
        await call('plan/Plan editPlan', { model: { id: await stored(), plan_json: { list: insertItems(list, { day: day.temp_id }, [item(`f${step}`)]), map: {} } }, key: 'a friend' })
      }
      if (roll(2)) {
        fate = (['arrives', 'is lost', 'gets no answer', 'gets no answer'] as const)[roll(4)]!
        told.push(`a save ${fate}`)
        await visit.send()
      }
      // Noted after the save, so the line shows the days as they stand once that save has come
      // back.
      told.push(`${what}: ${textOf(editor.days.value)}`)
      if (what === 'close') {
        await visit.keepNow()
        visit.close()
        visit = await open()
        // `editor` is still the one of the closed visit: the new visit must show the same own
        // texts in the same days.
        expect(ownOf(visit.editor.days.value), `${seed}: ${told.join('\n')}`).toBe(ownOf(editor.days.value))
      }
    }
    fate = 'arrives'
    // Taken before the last save, since this is what he saw and what the server must hold
    // afterwards.
    const last = ownOf(visit.editor.days.value)
    await visit.send()
    visit.close()
    const { list } = (await read()).plan_json
    // The friend's texts are sorted because merging may place them differently. `asked` isn't
    // emptied between seeds, so a single question in any walk fails the test.
    expect([ownOf(list), list.flatMap(textsOf).filter(isFriends).sort(), asked], `${seed}: ${told.join('\n')}`).toEqual([last, friends.sort(), []])
  }
})

it('a ticket that was put into a private plan isn\'t shown to others, to whom a friend has opened it since, before its owner says so', async () => {
  asked.length = 0
  const server = await freshServer()
  connect(server)
  const { call } = server.as('an')
  kit.storage.set('token', await server.tokenOf('an'))
  const { data: id } = await call('plan/Plan editPlan', { model: { id: -1, name: '湖边', show_status: 'self', plan_json: { list: newDays(1), map: {} } } })
  const read = async (): Promise<any> => {
    const { name, plan_json, version, show_status } = (await call('plan/Plan getData', { plan_id: id! })).data as PlanDetail
    return { ...blankPlan(), id, name, plan_json, version, show_status }
  }
  const editor = createEditor()
  const { send } = useSaving(editor, { readNewest: read })
  editor.open(await read())
  const [day] = editor.days.value
  editor.edit(days => insertItems(days, { day: day!.temp_id }, [newItem({ ...blankValue('traffic'), images: ['/static/images/logo.svg'] })]))
  await call('plan/Plan editPlan', { model: { id: id!, show_status: 'all' }, key: 'a friend' })
  const stored = async () => (await read()).plan_json.list[0].componentList.length
  comeIn = () => void editor.edit(days => insertItems(days, { day: day!.temp_id }, [item('一')]))
  // The entries run in order. The first save is refused and stores nothing, but a text comes in
  // during the question. The second question brings another text and is agreed to, so 3 items are
  // stored: the ticket and both texts. The last one only gets there because `bringTogether` reads
  // the versions again after asking.
  expect([await send(), await stored(), await send(), await stored()]).toEqual([false, 0, true, 3])
  expect(asked).toEqual([expect.stringContaining('票根'), expect.stringContaining('票根')])
})

it('what was taken out again stays out when its save comes late, and the answer to the one before was lost', async () => {
  const server = await freshServer()
  const { call } = server.as('an')
  kit.storage.set('token', await server.tokenOf('an'))
  const { data: id } = await call('plan/Plan editPlan', { model: { id: -1, name: '湖边', plan_json: { list: newDays(1), map: {} } } })
  const read = async (): Promise<any> => ({ ...blankPlan(), ...(await call('plan/Plan getData', { plan_id: id! })).data })
  const late: (() => Promise<unknown>)[] = []
  connect({ ...server, app: { inject: async (request: { url: string }) => {
    const sent = structuredClone(request)
    // `push` answers the new length, so the first two saves fail without reaching the server and
    // wait in `late`; the third goes through. Other requests never get as far as `push`.
    if (request.url.includes('editPlan') && late.push(() => server.app.inject(sent)) <= 2)
      throw new Error('no line')
    return server.app.inject(request)
  } } } as unknown as TestServer)
  const editor = createEditor()
  const { send } = useSaving(editor, { readNewest: read })
  editor.open(await read())
  editor.changeHead({ name: '海边' })
  const answers = [await send()]
  const { value: days } = editor.days
  editor.edit(days => insertItems(days, { day: days[0]!.temp_id }, [item('一')]))
  answers.push(await send())
  await late[0]!()
  // Puts back the very days from before the text was added, while the save that holds the text is
  // still on its way.
  editor.edit(() => days)
  answers.push(await send())
  // The save with the text arrives last of all and must not bring it back, hence the empty text
  // below.
  await late[1]!()
  expect([answers, textOf((await read()).plan_json.list)]).toEqual([[false, false, true], ''])
})
