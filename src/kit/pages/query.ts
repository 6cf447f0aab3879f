export type PageQuery = Record<string, unknown>

/** A path may carry its query as text; some stored links join keys with "&&". */
export function splitPath(fullPath: string): { route: string, query: Record<string, string> } {
  const [path = '', search = ''] = fullPath.split(/\?(.*)/s)
  const query: Record<string, string> = {}
  for (const pair of search.split('&').filter(Boolean)) {
    const [key = '', value = ''] = pair.split(/=(.*)/s)
    query[decode(key)] = decode(value)
  }
  return { route: `/${path.replace(/^\/+|\/+$/g, '')}`, query }
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text)
  }
  catch {
    return text
  }
}

/** What a URL can carry; anything else a page is opened with travels as a record beside it. */
const isPlain = (value: unknown) => ['string', 'number', 'boolean'].includes(typeof value) && String(value).length <= 500

export function joinPath(fullPath: string, query: PageQuery): string {
  const { route, query: own } = splitPath(fullPath)
  const pairs = Object.entries({ ...own, ...query })
    .filter(([, value]) => isPlain(value))
    .map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(String(value))}`)
  return pairs.length ? `${route}?${pairs.join('&')}` : route
}

const recordPrefix = 'page-record:'
const mostRecords = 20
/** Records that the browser didn't take: they last until the next reload. */
const recordsInMemory = new Map<string, string>()

/**
 * Keeps a JSON copy of the record that a page is opened with, beside the history:
 * it survives a reload, and two pages never hold the same object.
 */
export function keepRecord(query: PageQuery): string | undefined {
  if (Object.values(query).every(isPlain))
    return undefined
  const name = `${recordPrefix}${Date.now()}-${Math.random().toString(36).slice(2)}`
  const json = JSON.stringify(query)
  if (!keepForReload(name, json))
    recordsInMemory.set(name, json)
  return name
}

/** The oldest records make room. */
function keepForReload(name: string, json: string): boolean {
  try {
    const kept = Object.keys(sessionStorage).filter(key => key.startsWith(recordPrefix)).sort()
    while (kept.length >= mostRecords || !fits(name, json)) {
      const oldest = kept.shift()
      if (!oldest)
        return false
      sessionStorage.removeItem(oldest)
    }
    return true
  }
  catch {
    return false
  }
}

function fits(name: string, json: string): boolean {
  try {
    sessionStorage.setItem(name, json)
    return true
  }
  catch {
    return false
  }
}

/** Pages read plain keys, or the whole record as URI-encoded JSON under `query`: both are always there. */
export function queryOf(fullPath: string, recordName?: string): PageQuery {
  const json = recordName && (recordsInMemory.get(recordName) ?? sessionStorage.getItem(recordName))
  const query: PageQuery = { ...splitPath(fullPath).query, ...(json ? JSON.parse(json) : {}) }
  // Few pages ask for the text, and a whole plan takes its time.
  if (!('query' in query))
    Object.defineProperty(query, 'query', { get: () => encodeURIComponent(JSON.stringify(query)) })
  return query
}
