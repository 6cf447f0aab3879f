import type { Rolldown } from 'vite'
import { basename } from 'node:path'
import { fileURLToPath } from 'node:url'

const root = fileURLToPath(new URL('..', import.meta.url)).replace(/\/$/, '')

/** What people open first: the home, and a plan by its link or to go on with it. */
const screens = {
  app: '/index.html',
  home: '/src/pages/index/index.vue',
  viewer: '/src/pages/travels/info.vue',
  editor: '/src/pages/travels/third.vue',
}

/** Wanted right after them: what the editor opens over the plan. It comes in one file with what no first screen has. */
const next = '/src/pages/travels/components/third/EditorSheets.vue'

/** The most common comes first. */
const firstFiles = ['index', 'plan', 'home', 'viewer', 'editor']

type Modules = Rolldown.GetModuleInfo

/** These hand on what stands beside them: who imports from one needs the parts that he names, not all. */
const isList = (id: string) => /\/src\/kit\/(?:\w+\/)?index\.ts$/.test(id)

function importedNames(code: string): Set<string> {
  const lists = [...code.matchAll(/\bimport\s*\{([^}]+)\}/g)].flatMap(([, names]) => names!.split(','))
  return new Set(lists.map(name => name.trim().split(/\s/)[0]!))
}

/** The module from which a list has a name. */
function source(list: string, name: string, info: Modules): string | undefined {
  const { importedIds, exports } = info(list)!
  for (const id of importedIds) {
    const found = isList(id) ? source(id, name, info) : basename(id) === `${name}.vue` || info(id)?.exports.includes(name) ? id : undefined
    if (found)
      return found
  }
  return exports.includes(name) ? list : undefined
}

/** All that has to be there before a module runs. */
function needs(root: string, info: Modules): Set<string> {
  const known = new Set<string>()
  const waiting = [root]
  while (waiting.length) {
    const id = waiting.pop()!
    if (known.has(id))
      continue
    known.add(id)
    const { importedIds = [], code } = info(id) ?? {}
    const names = importedIds.some(isList) ? importedNames(code ?? '') : new Set<string>()
    for (const part of importedIds)
      waiting.push(...isList(part) ? [...names].map(name => source(part, name, info)).filter(found => found !== undefined) : [part])
  }
  return known
}

/**
 * The files in which the first screens come: the app's, the one that viewer and editor share, and for each what other pages use too.
 * So a first screen loads a few files with what it needs, however many pages need parts of them.
 */
export function firstScreens(): Rolldown.CodeSplittingGroup[] {
  let needed: [string, Set<string>][] | undefined
  let neededNext: Set<string> | undefined
  function fileOf(id: string, info: Modules) {
    needed ??= Object.entries(screens).map(([name, path]) => [name, needs(root + path, info)])
    neededNext ??= needs(root + next, info)
    const users = needed.filter(([, modules]) => modules.has(id)).map(([name]) => name)
    if (users.includes('app') || (users.length > 1 && users.includes('home')))
      return 'index'
    if (!users.length && neededNext.has(id))
      return 'sheets'
    return users.length > 1 ? 'plan' : users[0]
  }
  // A group takes along what its modules need, so the most common comes first.
  return [...firstFiles, 'sheets'].map(name => ({
    name: (id, context) => fileOf(id, id => context.getModuleInfo(id)) === name ? name : null,
    minShareCount: name === 'index' ? 1 : 2,
  }))
}

export function isFirst({ name, facadeModuleId }: Rolldown.OutputChunk) {
  return firstFiles.includes(name) || Object.values(screens).some(path => facadeModuleId === root + path)
}
