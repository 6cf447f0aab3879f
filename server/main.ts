/*
 * Runs the server in this process, or has `startProcesses` run several when the settings ask for
 * more than one. `start` opens the database first, builds the server on it and listens last, so no
 * request comes before its data can be reached.
 */
import cluster from 'node:cluster'
import process from 'node:process'
import { lastingAnswers } from './data/answers'
import { startClock } from './data/clock'
import { openDatabase } from './data/database'
import { failureOf } from './data/database/failure'
import { buildServer } from './http/server'
import { startProcesses } from './processes'
import { fillWhenEmpty } from './seed/fillWhenEmpty'
import { keepAnswersIn } from './services/online/answers'
import { settingFaults } from './settingFaults'
import { settings } from './settings'
import { welcome } from './welcome'
import './unreadLog.mjs'

const { host, port, processes } = settings

async function start() {
  const { db, listen, close } = await openDatabase(settings, db => fillWhenEmpty(db, settings))
  keepAnswersIn(lastingAnswers(db))
  const server = buildServer({ db, listen, settings })
  // What `startClock` gives back runs when the server closes, while the database is still open.
  server.addHook('onClose', startClock(db, settings))

  let stopping: Promise<void> | undefined
  const stop = () => {
    // A film may be on its way for an hour yet: its phone sends it again.
    setTimeout(() => server.server.closeAllConnections(), 10_000).unref()
    // A second signal gets the promise of the first. The database closes after the server, whose
    // last requests may still need it.
    return stopping ??= server.close().then(close).then(() => process.exit(0))
  }
  process.on('SIGINT', stop)
  process.on('SIGTERM', stop)

  await server.listen({ host, port })
}

async function announce() {
  process.stdout.write(await welcome(settings, process.stdout.isTTY))
  // Whoever started this program hears that it can be started again.
  process.send?.('up')
}

if (cluster.isPrimary)
  settingFaults(process.env).forEach(fault => console.error(fault))

if (cluster.isPrimary && processes > 1) {
  startProcesses(processes, announce)
}
else {
  // A worker says nothing here, as the primary process has handed `announce` to `startProcesses`.
  start().then(() => cluster.isPrimary ? announce() : undefined).catch((error) => {
    console.error(failureOf(error).message)
    process.exit(1)
  })
}
