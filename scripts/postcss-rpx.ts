import type { Plugin } from 'postcss'
import { textSize } from '../src/kit/system/textSize.ts'

const length = /(-?(?:\d+(?:\.\d+)?|\.\d+))rpx\b/g
const ofTexts = /^(?:font(?:-size)?|line-height|--size-\w+)$/
/** What is at least this high stands around a line of text, as rows and buttons do, and grows with it. */
const highestRow = 130

/** Lengths in rpx (750 are the width of the app's frame) follow the frame, not the window; those of texts the phone's font size too. */
export function rpx(): Plugin {
  return {
    postcssPlugin: 'rpx',
    // The widgets' own icons would be fetched from a foreign server; the app has its own.
    AtRule: { 'font-face': rule => void (/url\(["']?(?:https?:)?\/\//.test(rule.toString()) && rule.remove()) },
    Declaration(declaration) {
      // Safari counts `vh` with its bars hidden, which the app never sees.
      if (declaration.value.includes('vh'))
        declaration.value = declaration.value.replace(/(\d)vh\b/g, '$1dvh')
      const { prop, value } = declaration
      if (!value.includes('rpx'))
        return
      declaration.value = value.replace(length, (_, digits) => {
        const count = Number(digits)
        if (count === 0)
          return '0px'
        if (ofTexts.test(prop))
          return textSize(count)
        return `calc(${count} * var(${prop === 'min-height' && count <= highestRow ? '--text-rpx' : '--rpx'}))`
      })
    },
  }
}
