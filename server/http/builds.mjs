import { chmodSync, existsSync, readdirSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import process from 'node:process'
import { fileURLToPath } from 'node:url'

// `npm start` reads this file before it has looked at the version of Node: older ones have to understand it.
const dist = join(fileURLToPath(import.meta.url), '../../../dist')

/** A page that stays open on a phone asks for parts of its build days later. */
const KEPT = 7 * 86_400_000
const MOST = 15

/**
 * Each build has a folder of its own, named by its time, so that servers which run meanwhile go on with theirs.
 * Those that are whole, the newest first.
 */
export function listBuilds(folder = dist) {
  return existsSync(folder) ? readdirSync(folder).filter(name => /^\d+$/.test(name)).sort().reverse().map(name => join(folder, name)) : []
}

/** Those that a server gives out: the one that it begins with, and others, for whose parts open pages ask. Its later processes are told the first. */
export function ownBuilds() {
  const builds = listBuilds()
  const own = process.env.APP_BUILD || builds[0]
  return own ? [own, ...builds.filter(build => build !== own)] : []
}

/** Where the next build goes. */
export function newBuild(folder = dist) {
  const now = join(folder, new Date().toISOString().replaceAll(/\D/g, ''))
  const [last = ''] = listBuilds(folder)
  // The clock may have been ahead when that was made: it would stay the newest, and be given out after every update.
  return now > last ? now : `${last}0`
}

/** Every server writes to it while it gives out the build, whoever has made that. */
const USED = 'used'

/** @param {string} build */
export function shareBuild(build) {
  writeFileSync(join(build, USED), '')
  chmodSync(join(build, USED), 0o666)
}

/**
 * Tells that a server gives out this build.
 * @param {string} build
 */
export function useBuild(build) {
  try {
    writeFileSync(join(build, USED), '')
  }
  catch {}
}

/** @param {string} path */
const usedAt = path => Math.max(...[path, join(path, USED)].map(path => statSync(path, { throwIfNoEntry: false })?.mtimeMs ?? 0))

/** Clears away what nobody has used for days, or what has become too much. */
export function clearBuilds(folder = dist) {
  const [newest] = listBuilds(folder)
  const others = existsSync(folder) ? readdirSync(folder).map(name => join(folder, name)).filter(path => path !== newest) : []
  others
    .map(path => ({ path, usedAt: usedAt(path) }))
    .sort((a, b) => b.usedAt - a.usedAt)
    .filter(({ usedAt }, i) => i >= MOST || usedAt < Date.now() - KEPT)
    .forEach(({ path }) => rmSync(path, { recursive: true, force: true }))
}
