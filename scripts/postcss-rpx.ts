import type { Plugin } from 'postcss'

const length = /(-?(?:\d+(?:\.\d+)?|\.\d+))rpx\b/g

/** Lengths in rpx (750 are the width of the app's frame) follow the frame, not the window. */
export function rpx(): Plugin {
  return {
    postcssPlugin: 'rpx',
    Declaration(declaration) {
      if (declaration.value.includes('rpx'))
        declaration.value = declaration.value.replace(length, (_, count) => Number(count) === 0 ? '0px' : `calc(${count} * var(--rpx))`)
    },
  }
}
