/*
 * Holds the place while packages and app are prepared, and lets go just before the server starts.
 */
import { keepRunning } from './keepRunning.mjs'
import { mayStart } from './mayStart.mjs'
import { buildApp, installPackages } from './prepare.mjs'

const makeWay = await mayStart()
await installPackages()
await buildApp()
await makeWay()
keepRunning(['--import', 'tsx', 'server/main.ts'])
