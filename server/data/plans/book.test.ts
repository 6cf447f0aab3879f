/*
 * Plays random but repeatable histories of one shared plan against a fresh database and checks the
 * book after every step. Expenses, diary entries and transfers come first, then departures are
 * mixed in until every account is closed. Each step compares a new reading with the one before, so
 * a broken rule shows at the step that broke it.
 */
import { nowhere } from '@contract/records/place'
import { isNull } from 'drizzle-orm'
import { expect, it } from 'vitest'
import { freshDatabase } from '../../testing/freshDatabase'
import { closeAccount } from '../people/closing'
import { bills, transfers } from '../schema/bill'
import { diaryPosts } from '../schema/diary'
import { users } from '../schema/user'
import { removeBill } from './bills'
import { saveBill } from './billSave'
import { openOf } from './billSettlement'
import { addTransfer, answerTransfer, readRelations, removeTransfer } from './billTransfers'
import { leavePlan } from './departures'
import { removeDiaryPost } from './diary'
import { addDiaryPost } from './diarySave'
import { addMember } from './members'
import { createPlan, removePlan } from './plans'

const book = { group_icon: 'a', group_name: '其他', images: [] }
const at = 1_790_000_000

/** The same numbers for the same seed. */
function dice(seed: number) {
  // Each roll multiplies the state and keeps the remainder, so the seed fixes the whole history.
  // Seed 1 gives 48271, and roll(5) then answers 1. A seed of 0 would stay 0 for good.
  let state = seed
  const roll = (sides: number) => {
    state = (state * 48_271) % 2_147_483_647
    return state % sides
  }
  // An empty list yields undefined, because a remainder by 0 is NaN. That is why the changes below
  // fall back to an id of 0 or -1.
  return { roll, of: <Thing>(things: Thing[]) => things[roll(things.length)]! }
}

it.each([1, 2, 3, 4, 5, 6, 7, 8])('whatever five friends do, and whoever goes, a book adds up to zero, and nobody loses what is open or what he wrote (%i)', async (seed) => {
  const { db } = await freshDatabase()
  const people = (await db.insert(users).values(Array.from({ length: 5 }, () => ({}))).returning()).map(({ id }) => id)
  const plan_id = await createPlan(db, people[0]!, { name: '湖边' })
  for (const id of people)
    await addMember(db, plan_id, id)
  const { roll, of } = dice(seed)
  // Everybody is in with an even chance, so the list may also be empty.
  const some = () => people.filter(() => roll(2))
  // Prices run from 0.01 to 200.00, and odd cents make for shares that don't divide evenly.
  const spent = () => ({ ...book, id: -1, plan_id, pay_time: at, price: (roll(20_000) + 1) / 100, pay_user_id: of(people), need_aa: 1 as const, aa_user_ids: some(), with_absent: 1 as const })

  // The one who acts is picked without regard to his rights, so a refusal has to come back as an
  // answer: a thrown error would fail the run.
  const changes = [
    async (me: number) => saveBill(db, me, spent()),
    async (me: number) => saveBill(db, me, { ...spent(), id: of(await db.select().from(bills))?.id ?? -1 }),
    async (me: number) => removeBill(db, me, of(await db.select().from(bills))?.id ?? 0),
    async (me: number) => addDiaryPost(db, me, { ...book, ...nowhere, id: -1, plan_id, title: '', content: '', user_ing_time: at, to_bill: 1, buy_price: 9.99, buy_name: '' }),
    async (me: number) => removeDiaryPost(db, me, of(await db.select().from(diaryPosts))?.id ?? 0),
    async (me: number) => addTransfer(db, plan_id, me, { payerId: me, receiverId: of(people.filter(id => id !== me)), price: (roll(5000) + 1) / 100 }),
    async (me: number) => answerTransfer(db, me, of(await db.select().from(transfers))?.id ?? 0, of([1, -2])),
    async (me: number) => removeTransfer(db, me, of(await db.select().from(transfers))?.id ?? 0),
  ]
  const leave = (me: number) => leavePlan(db, plan_id, me)
  // Leaving stands here twice, so it makes up half of the departures.
  const departures = [leave, leave, (me: number) => removePlan(db, me, plan_id), (me: number) => closeAccount(db, me)]

  /** What is open between each two, without what a closed account can't confirm any more. */
  async function read() {
    const here = (await db.select({ id: users.id }).from(users).where(isNull(users.closedAt))).map(({ id }) => id)
    // All five are read, also those who are gone, so each debt appears from both sides and cancels
    // out.
    const all = await Promise.all(people.map(async id => [id, await readRelations(db, plan_id, id)] as const))
    const sums = all.flatMap(([id, relations]) => [...relations].map(([other, relation]) => ({ id, other, open: openOf(relation) })))
    const written = await db.select({ id: diaryPosts.id, userId: diaryPosts.userId }).from(diaryPosts).orderBy(diaryPosts.id)
    return { here, written, sum: sums.reduce((sum, { open }) => sum + open, 0), kept: sums.filter(({ id, other, open }) => open && here.includes(id) && here.includes(other)) }
  }
  let before = await read()
  for (let step = 0; before.here.length; step++) {
    // Steps 0 to 20 only change things, to fill the book; after that two rolls in three are
    // departures.
    const isDeparture = step > 20 && roll(3) > 0
    const me = of(before.here)
    await of<(me: number) => unknown>(isDeparture ? departures : changes)(me)
    const after = await read()
    expect(after.sum).toBe(0)
    if (isDeparture) {
      const others = after.here.filter(id => id !== me)
      const ofOthers = ({ written }: typeof after) => written.filter(({ userId }) => others.includes(userId))
      expect(ofOthers(after)).toEqual(ofOthers(before))
      // The earlier debts are narrowed to those still here, since closing an account takes its
      // pairs out of the reading.
      expect(after.kept).toEqual(before.kept.filter(({ id, other }) => after.here.includes(id) && after.here.includes(other)))
    }
    before = after
  }
})
