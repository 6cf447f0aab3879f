import { execFileSync, spawn, spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { once } from 'node:events'
import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs'
import { join } from 'node:path'
import process from 'node:process'
import { listBuilds } from '../server/http/builds.mjs'
import { passStops } from './passStops.mjs'

const [major, minor] = process.versions.node.split('.').map(Number)
if (major < 20 || (major === 20 && minor < 19)) {
  console.error(`Lumatra needs Node 20.19 or newer; this is ${process.version}.`)
  process.exit(1)
}

/** Runs a program without which nothing can start: both end together. */
async function run(program, ...args) {
  // On Windows, npm is a script for its shell.
  const child = spawn(program, args, { shell: process.platform === 'win32', stdio: 'inherit' })
  const wasTold = passStops(child)
  const [code, signal] = await once(child, 'exit')
  if (signal && !wasTold())
    console.error(`The system has ended this (${signal}), as it does when memory runs out: 1 GB has to be free.`)
  if (wasTold() || code !== 0)
    process.exit(code || 1)
}

/** Installs the packages that the lock file names, unless they are there already. */
export async function installPackages() {
  const installed = 'node_modules/.package-lock.json'
  if (existsSync(installed) && sameVersions(installed))
    return
  console.log('Installing packages…')
  await run('npm', 'ci', '--no-audit', '--no-fund', '--loglevel', 'error')
}

function sameVersions(installed) {
  const versions = path => JSON.parse(readFileSync(path, 'utf8')).packages
  const there = versions(installed)
  return Object.entries(versions('package-lock.json')).every(([name, { version, optional }]) =>
    name === '' || optional || there[name]?.version === version)
}

/** Stands in each build, and names what it was made from. */
export const SOURCE = 'source'

/** A word for all that the app is built from. Times wouldn't do: what comes in an archive is as old as it was there. */
export function nameSource() {
  const hash = createHash('sha256')
  const read = path => statSync(path).isDirectory() ? readdirSync(path).sort().forEach(name => read(join(path, name))) : hash.update(path).update(readFileSync(path))
  for (const path of ['src', 'contract', 'public', 'scripts', 'index.html', 'vite.config.ts', 'package-lock.json'])
    read(path)
  return hash.digest('hex')
}

/** Builds the app unless the last build is of the same source. */
export async function buildApp() {
  const [build] = listBuilds()
  const source = build && join(build, SOURCE)
  if (source && existsSync(source) && readFileSync(source, 'utf8') === nameSource())
    return
  console.log('Building the app…')
  await run('node', 'scripts/build.mjs', '--quiet')
}

const onPath = name => spawnSync('which', [name], { encoding: 'utf8' }).stdout.trim()
/** Without windows of its own, it opens pages with a third of the work. */
const SHELL = 'chromium-headless-shell'
const browser = () => process.env.CHROMIUM || [SHELL, 'chromium', 'chromium-browser', 'google-chrome'].map(onPath).find(Boolean)

/**
 * What the tests run on beside Node: a PostgreSQL server, where the machine lets us install one, and a Chromium,
 * the one set or found on PATH, else Debian's, else the test library's own download. Answers the Chromium's path.
 */
export function installForTests() {
  const missing = [
    ...existsSync('/usr/lib/postgresql') ? [] : ['postgresql'],
    ...browser() ? [] : [SHELL, 'fonts-noto-cjk'],
  ]
  if (missing.length && process.getuid?.() === 0 && onPath('apt-get')) {
    console.log(`The tests also run on a PostgreSQL server and in a Chromium. Installing with apt-get: ${missing.join(', ')}…`)
    spawnSync('apt-get', ['update', '-qq'], { stdio: 'ignore' })
    const install = names => spawnSync('apt-get', ['install', '-y', '-qq', ...names], { stdio: 'inherit', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } }).status === 0
    // Older systems know the whole browser alone.
    if (!install(missing))
      install(missing.map(name => name === SHELL ? 'chromium' : name))
  }
  if (!browser()) {
    console.log('The tests also run in a Chromium. Downloading one with playwright-core…')
    execFileSync('npx', ['playwright-core', 'install', 'chromium'], { stdio: 'inherit' })
  }
  return browser() ?? ''
}
