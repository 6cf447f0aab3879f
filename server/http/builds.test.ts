/*
 * Lays out small builds in temporary folders and checks which of them are served, which are
 * cleared away, and how the next one is named. Ages are set by hand through file times.
 */
import { existsSync, mkdirSync, mkdtempSync, rmSync, utimesSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import Fastify from 'fastify'
import { expect, it } from 'vitest'
import { settings } from '../settings'
import { freshDatabase } from '../testing/freshDatabase'
import { clearBuilds, listBuilds, newBuild, useBuild } from './builds.mjs'
import { siteRoutes } from './site'

const DAY = 86_400_000

/** A build with a page and a part, last used so many days ago. */
function lay(folder: string, name: string, days: number) {
  const build = join(folder, name)
  mkdirSync(join(build, '.vite'), { recursive: true })
  mkdirSync(join(build, 'assets'))
  writeFileSync(join(build, '.vite/manifest.json'), '{}')
  writeFileSync(join(build, 'index.html'), `<head></head><body>${name}</body>`)
  writeFileSync(join(build, `assets/part-${name}.js`), name)
  const usedAt = new Date(Date.now() - days * DAY)
  // Comes last, since writing files into the folder renews its time. Where a build has no "used"
  // file, clearBuilds goes by this time alone.
  utimesSync(build, usedAt, usedAt)
}

it('a server gives its own build\'s pages, and parts of others as long as they are there', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'builds-'))
  // "3.part" is not all digits, so listBuilds leaves it out, and 2 is the newest, whose pages are
  // served.
  for (const name of ['1', '2', '3.part'])
    lay(folder, name, 0)
  const app = Fastify()
  siteRoutes(app, { db: (await freshDatabase()).db, settings }, listBuilds(folder))
  const open = async (path: string) => {
    const { statusCode, body } = await app.inject(path)
    return statusCode === 200 ? /\d/.exec(body)?.[0] : statusCode
  }
  expect(await Promise.all(['/pages/login/login', '/index.html', '/assets/part-2.js', '/assets/part-1.js', '/assets/part-3.part.js'].map(open))).toEqual(['2', '2', '2', '1', 404])
  rmSync(join(folder, '1'), { recursive: true })
  expect(await Promise.all(['/assets/part-2.js', '/assets/part-1.js'].map(open))).toEqual(['2', 404])
})

it('builds go when nobody has used them for days, or when they have become many; the newest stays', () => {
  const folder = mkdtempSync(join(tmpdir(), 'builds-'))
  const left = () => listBuilds(folder).map(path => Number(path.slice(folder.length + 1)))
  lay(folder, '10', 6)
  lay(folder, '11', 8)
  lay(folder, '12', 30)
  lay(folder, '13.part', 8)
  lay(folder, '09', 8)
  // Writes the "used" file with the present time. The folder's own time is set back only
  // afterwards, so that file alone keeps the build.
  useBuild(join(folder, '09'))
  // As when another user has made it.
  utimesSync(join(folder, '09'), 1, 1)
  clearBuilds(folder)
  // 12 stays after 30 days because it is the newest by name; 10 is within the seven days, and 11
  // is past them.
  expect(left()).toEqual([12, 10, 9])
  expect(existsSync(join(folder, '13.part'))).toBe(false)

  for (let name = 20; name < 50; name++)
    lay(folder, String(name), 1)
  // A server goes on with an old one.
  utimesSync(join(folder, '20'), new Date(), new Date())
  clearBuilds(folder)
  // The newest, 49, is set aside, and of the other 32 the 15 used last stay: 16 in all.
  expect(left()).toHaveLength(16)
  expect(left()).toEqual(expect.arrayContaining([20, 49]))
})

it('the next build is the newest, also after the clock was ahead', () => {
  const folder = mkdtempSync(join(tmpdir(), 'builds-'))
  // The empty name stands for a folder that newBuild names. The clock is behind 2999, so it takes
  // that name with a 0 added, which sorts after it, and the next one gets a second 0.
  for (const name of ['20260101000000000', '29990101000000000', ''])
    mkdirSync(name ? join(folder, name) : newBuild(folder))
  const next = newBuild(folder)
  mkdirSync(next)
  expect(listBuilds(folder)).toHaveLength(4)
  expect(listBuilds(folder)[0]).toBe(next)
})
