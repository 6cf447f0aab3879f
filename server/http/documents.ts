import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { earlyPlan } from './earlyPlan.ts'

/** A file of the build with what it needs, as the build's manifest tells it. */
interface Chunk { file: string, css?: string[], imports?: string[], dynamicImports?: string[] }

/** Tells the app where each page's code is, but for those that it finds by itself. */
const pageList = 'src/pageFiles.ts'

/**
 * The app's document for each address. It names all files of the page that stands there, so that the browser
 * fetches them together with the app's own code, not after it.
 */
export function pageDocuments(root: string) {
  const html = readFileSync(join(root, 'index.html'), 'utf8')
  const manifest: Record<string, Chunk> = JSON.parse(readFileSync(join(root, '.vite/manifest.json'), 'utf8'))

  /** Styles stand behind those of the parts that they build on, and win over them. */
  function needed(name: string, known: Set<string>) {
    const { file, css = [], imports = [] } = manifest[name]!
    if (known.has(file))
      return
    known.add(file)
    for (const part of imports)
      needed(part, known)
    for (const part of css)
      known.add(part)
  }

  function link(file: string) {
    return `<link rel="${file.endsWith('.css') ? 'stylesheet' : 'modulepreload'}" crossorigin href="/${file}">`
  }

  const documents = new Map<string, string>()
  for (const name of Object.keys(manifest).filter(name => /^src\/pages\/.+\.vue$/.test(name))) {
    const files = new Set<string>()
    if (manifest[pageList]?.dynamicImports?.includes(name))
      needed(pageList, files)
    needed(name, files)
    const links = [...files].filter(file => !html.includes(file)).map(link)
    const page = name.slice('src'.length, -'.vue'.length)
    documents.set(page, html.replace('<head>', () => `<head>${earlyPlan.head(page)}`).replace('</head>', `${links.join('')}</head>`))
  }
  return (path: string) => documents.get(path) ?? html
}
