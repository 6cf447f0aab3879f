import { system } from './screen'

/**
 * A length for an inline style: plain numbers and "20rpx" follow the frame's width
 * (750 rpx), everything else ("50%", "12px", "auto") stays as it is.
 */
export function rpx(length: number | string): string {
  return String(length).replace(/(^|[^\w.#-])(-?(?:\d+(?:\.\d+)?|\.\d+))(?:rpx)?(?![\w.%])/g, (_, before, count) =>
    before + (Number(count) === 0 ? '0px' : `calc(${count} * var(--rpx))`))
}

export const toPx = (rpx: number) => rpx * system.frameWidth / 750
export const toRpx = (px: number) => px * 750 / system.frameWidth
