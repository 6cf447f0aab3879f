import type { Plugin } from 'vite'
import { isFirst } from './firstScreens.ts'

/**
 * Nearly all functions of the first screens run at once. A browser that is told so reads them while the file arrives;
 * else it reads each a second time when it is called, while somebody waits.
 */
export function eager(): Plugin {
  return {
    name: 'eager',
    apply: 'build',
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        for (const file of Object.values(bundle)) {
          if (file.type === 'chunk' && isFirst(file))
            file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
        }
      },
    },
  }
}
