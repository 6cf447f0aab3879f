import { keepRunning } from './keepRunning.mjs'
import { buildApp, installPackages } from './prepare.mjs'

installPackages()
buildApp()
keepRunning(['--import', 'tsx', 'server/main.ts'])
