import { api } from './api'
import { cos } from './cos'
import { form } from './form'
import { map } from './map'
import { pay } from './pay'
import { project } from './project'
import { test } from './test'
import { time } from './time'
import { tools } from './tools'
import { uploads } from './uploads'

/** The one road from every page to the server, the object store and the phone. */
export { api, cos, form, map, pay, project, test, time, tools, uploads }
export { named, signOut, tellTakenOver, whenSignedIn } from './api'
export { atHand, wholePlan } from './atHand'
export { ownId } from './project'
export { isLost, lostReply } from './request'
export { endSession, enterAccount, forgetAccount, leaveAccount, wayBack } from './session'
export { PLATFORM, VERSION } from './settings'
