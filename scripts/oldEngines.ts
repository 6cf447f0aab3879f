import type { Plugin } from 'vite'

/** Safari before 16.4 refuses a whole file for one lookbehind in a regular expression: no build has any. */
export function oldEngines(): Plugin {
  return {
    name: 'old-engines',
    apply: 'build',
    generateBundle(_, bundle) {
      for (const file of Object.values(bundle)) {
        const at = file.type === 'chunk' ? file.code.search(/\(\?<[!=]/) : -1
        if (file.type === 'chunk' && at >= 0)
          this.error(`${file.fileName} has a lookbehind, which Safari 16.0 can't read: ${file.code.slice(Math.max(0, at - 60), at + 60)}`)
      }
    },
  }
}
