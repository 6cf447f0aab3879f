/*
 * Sets up a small app for tests: a few empty pages, a history in memory and a transport that
 * answers from a table instead of a network. `startWith` clears the storage first, so a test must
 * store its own values after calling it, and the list it returns goes on growing with every later
 * request.
 */
import type { PageTable } from '@/kit'
import { memoryHistory, setTransport, startPages, storage } from '@/kit'

const routes = ['pages/index/index', 'pages/index/message', 'pages/login/login', 'pages/travels/info', 'pages/tools/bill/edit', 'pages/public/bindPhone', 'pages/public/404']

const table: PageTable = {
  pages: routes.map(path => ({ path, title: path })),
  tabs: routes.slice(0, 2).map(path => ({ path, text: path, icon: '', selectedIcon: '' })),
  home: 'pages/index/index',
  notFound: 'pages/public/404',
  load: async () => ({ render: () => null }),
  mayLeave: async () => false,
}

interface Sent {
  url: string
  body: any
  headers: Record<string, string>
}

/** Opens the app's page stack at a page, with a server that answers by path; `undefined` is a lost connection. */
export async function startWith(path: string, answers: Record<string, unknown>) {
  const sent: Sent[] = []
  storage.clear()
  await startPages(table, memoryHistory(path))
  setTransport(async ({ url, body, headers }) => {
    sent.push({ url, body, headers })
    // `/api/user/Info/x` is looked up as `user/Info/x`; a path without either prefix is its own
    // key.
    const answer = answers[url.replace(/^\/(?:api|shop)\//, '')]
    return answer === undefined ? undefined : { status: 200, body: answer }
  })
  return sent
}
