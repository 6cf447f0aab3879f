import type { News } from './services/health'
import cluster from 'node:cluster'
import process from 'node:process'
import { askForOthers } from './beside'
import { ownBuilds } from './http/builds.mjs'
import { log } from './services/health'

/** Starts this program several times, with one port for all. A process that breaks is replaced; when one can't start in the first place, all end. */
export function startProcesses(count: number, ready: () => void): void {
  const workers = () => Object.values(cluster.workers ?? {})
  const [build = ''] = ownBuilds()
  const begin = () => cluster.fork({ APP_BUILD: build })
  const serving = new Set<number>()
  let ending = false

  function end() {
    ending = true
    workers().forEach(worker => worker?.process.kill('SIGTERM'))
  }
  process.on('SIGINT', end)
  process.on('SIGTERM', end)

  cluster.on('listening', ({ id }) => {
    // One process may listen at several addresses.
    if (serving.has(id))
      return
    serving.add(id)
    // Later ones only take the place of others.
    if (serving.size === count)
      ready()
  })
  cluster.on('exit', ({ id }) => {
    if (ending)
      return
    if (serving.has(id))
      return begin()
    // The others serve on, while a new one tries again.
    if (serving.size >= count)
      return setTimeout(() => ending || begin(), 1000)
    process.exitCode = 1
    end()
  })
  askForOthers()
  cluster.on('message', (_, news: News | object) => 'service' in news && log(news))
  for (let i = 0; i < count; i++)
    begin()
}
