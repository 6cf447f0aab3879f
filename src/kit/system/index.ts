export { launchOptions } from './launch'
export { rectOf } from './rect'
export { rpx, toPx, toRpx } from './rpx'
export { system } from './screen'
