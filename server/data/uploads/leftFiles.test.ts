/*
 * Runs removeLeftFiles against a fresh database and real files, and looks on the disk for what is
 * left. Days pass by moving goesAt back, not by waiting. The tests share the database and the
 * folder and need their order: the later two work with the plan's file that the first one leaves
 * there.
 */
import type { SQL } from 'drizzle-orm'
import type { Database } from '../database'
import { access, copyFile, mkdir, readdir, rm } from 'node:fs/promises'
import { dirname } from 'node:path'
import { eq, sql } from 'drizzle-orm'
import { beforeAll, expect, it, vi } from 'vitest'
import { openGallery } from '../../pictures/gallery'
import { settings } from '../../settings'
import { freshDatabase } from '../../testing/freshDatabase'
import { uploadAt } from '../../uploads/folder'
import { saveRoute } from '../people/savedRoutes'
import { createPlan } from '../plans/plans'
import { moods } from '../schema/mood'
import { plans } from '../schema/plan'
import { posts } from '../schema/post'
import { uploads } from '../schema/upload'
import { users } from '../schema/user'
import { rememberFile } from './files'
import { removeLeftFiles } from './leftFiles'

const here = { ...settings, dataFolder: '.cache/left-files' }
let db: Database
beforeAll(async () => {
  db = (await freshDatabase()).db
  await db.insert(users).values({ nickname: '小满' })
})

/**
 * Hex digits only, as files are found in texts by 24 of these in a row: the post's is 202601/, 24
 * times "a", then .jpg.
 */
const names = { post: 'a', plan: 'b', mood: 'c', route: 'e', draft: 'd' }
const keyOf = (name: keyof typeof names) => `202601/${names[name].repeat(24)}.jpg`
const urlOf = (name: keyof typeof names) => `/store/${keyOf(name)}`
const pathOf = (name: keyof typeof names) => uploadAt(here, urlOf(name))!

/** Which files are still there after another look, so many days later. */
async function lookAfter(days: number) {
  // A goesAt of null stays null, so files that were seen in a record come no nearer to their end.
  await db.update(uploads).set({ goesAt: sql`${uploads.goesAt} - make_interval(days => ${days})` })
  await removeLeftFiles(db, here)
  const all = Object.keys(names) as (keyof typeof names)[]
  const there = await Promise.all(all.map(name => access(pathOf(name)).then(() => true, () => false)))
  return all.filter((_, i) => there[i])
}

it('a file goes a day after the last record that showed it, and a month after it came when none ever did', async () => {
  for (const name of Object.keys(names) as (keyof typeof names)[]) {
    await mkdir(dirname(pathOf(name)), { recursive: true })
    await copyFile('public/icons/icon-192.png', pathOf(name))
    await rememberFile(db, 1, keyOf(name))
  }
  const [post] = await db.insert(posts).values({ userId: 1, type: 'image', title: '海边', images: [urlOf('post')] }).returning()
  // The address stands in the middle of a text and has a query behind it; its name must be found
  // all the same.
  await createPlan(db, 1, { name: '湖边', note: `看 ${urlOf('plan')}?imageMogr2/thumbnail/300x` })
  // Days enough to be read in several parts.
  await db.insert(moods).values(Array.from({ length: 50 }, (_, i) => ({ userId: 1, day: `2026-01-${i + 10}`, name: '开心', image: '', images: i === 49 ? [urlOf('mood')] : [] })))
  // What was made of a photo doesn't outlive it.
  await rm(`${here.dataFolder}/sizes`, { recursive: true, force: true })
  // Two widths make two copies in the sizes folder, which are counted below.
  for (const width of [100, 700])
    expect(await openGallery(here).read(urlOf('post'), { width, height: 0, format: 'webp' }, { who: 1 })).toBeDefined()
  const copies = () => readdir(`${here.dataFolder}/sizes`)
  // The route comes encoded, with %2F before the name in place of a slash.
  await saveRoute(db, 1, encodeURIComponent(JSON.stringify({ image: urlOf('route') })))

  // Four files are shown, so their goesAt becomes null; the draft keeps the date it came with.
  expect(await lookAfter(0)).toEqual(['post', 'plan', 'mood', 'route', 'draft'])
  await db.delete(posts).where(eq(posts.id, post!.id))
  // This look only misses the post's file and gives it a day: goesAt goes from null to tomorrow.
  // The next look, a day later, takes it.
  expect(await lookAfter(1)).toEqual(['post', 'plan', 'mood', 'route', 'draft'])
  expect(await copies()).toHaveLength(2)
  expect(await lookAfter(1)).toEqual(['plan', 'mood', 'route', 'draft'])
  expect(await copies()).toEqual([])
  // For the draft, 1 + 1 + 28 = 30 days have passed now.
  expect(await lookAfter(28)).toEqual(['plan', 'mood', 'route'])
  expect(await lookAfter(100)).toEqual(['plan', 'mood', 'route'])
})

it('what is published while the records are read stays, also in a table that was read already', async () => {
  // Kept from before the spy, which still has to ask the database.
  const execute = db.execute.bind(db)
  let isRead = false
  const reading = vi.spyOn(db, 'execute').mockImplementation((async (query: SQL) => {
    // isRead holds from a query on posts until the next one on something else. Just then the new
    // post is inserted, too late for the first look at that table.
    const isNext = isRead && !query.queryChunks.includes(posts)
    isRead = !isNext && query.queryChunks.includes(posts)
    if (isNext)
      await db.insert(posts).values({ userId: 1, type: 'image', title: '山上', images: [urlOf('plan')] })
    return execute(query)
  }) as typeof db.execute)
  // From here on, only the new post can show the plan's file.
  await db.update(plans).set({ note: '' })
  // Due since 1970: if the second look didn't find the new post, the file would go at once.
  await db.update(uploads).set({ goesAt: new Date(0) }).where(eq(uploads.objectKey, keyOf('plan')))
  expect(await lookAfter(0)).toEqual(['plan', 'mood', 'route'])
  reading.mockRestore()
})

it('people wait for one long plan at most while the records are read', async () => {
  // Each of the two plans names the file 30,000 times, so a part that read both would keep people
  // waiting twice as long.
  const content = sql`repeat(${`${urlOf('plan')} `}, 30000)`
  for (let i = 0; i < 2; i++)
    await db.update(plans).set({ content }).where(eq(plans.id, await createPlan(db, 1, { name: '长' })))
  const reading = vi.spyOn(db, 'execute')
  expect(await lookAfter(0)).toContain('plan')
  const answers = await Promise.all(reading.mock.results.map(({ value }) => value as Promise<{ rows: { files?: string[] }[] }>))
  // Rows that a part put off have null for files and don't count. Exactly 1 also shows that a long
  // plan was read to its end, not skipped.
  expect(Math.max(...answers.map(({ rows }) => rows.filter(({ files }) => files?.length === 30_000).length))).toBe(1)
  reading.mockRestore()
})
