import { createHash } from 'node:crypto'

/**
 * Asks for the plan of the page's address while the app's code is still on its way.
 * The app takes this answer for its own first call, or asks again where there is none.
 */
const script = `try {
  const id = new URLSearchParams(location.search).get('id')
  const token = JSON.parse(localStorage.getItem('token') || '""')
  if (id > 0) {
    const call = { method: 'POST', headers: { 'content-type': 'application/json', token }, body: JSON.stringify({ plan_id: id, token }), signal: AbortSignal.timeout(20000) }
    window.earlyPlan = { id, token, reply: fetch('/api/plan/Plan/getData', call).then(answer => answer.json()).catch(() => {}) }
  }
}
catch {}`

const pages = ['/pages/travels/info', '/pages/travels/third']

export const earlyPlan = {
  /** What stands in the head of a page that opens with a plan. */
  head: (page: string) => pages.includes(page) ? `<script>${script}</script>` : '',
  /** By which the policy knows the script. */
  hash: `'sha256-${createHash('sha256').update(script).digest('base64')}'`,
}
