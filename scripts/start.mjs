import { keepRunning } from './keepRunning.mjs'
import { mayStart } from './mayStart.mjs'
import { buildApp, installPackages } from './prepare.mjs'

const makeWay = await mayStart()
installPackages()
buildApp()
makeWay()
keepRunning(['--import', 'tsx', 'server/main.ts'])
