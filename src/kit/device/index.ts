export { clipboard } from './clipboard'
export { call, openPlace, vibrate } from './phone'
export type { Place } from './phone'
export { position } from './position'
