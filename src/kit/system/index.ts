export { launchOptions } from './launch'
export { rpx, toPx, toRpx } from './rpx'
export { system } from './screen'
export { textSize } from './textSize'
