/**
 * Measures how long a list of calls takes against a local database, by injecting requests into the
 * server instead of sending them over a network. The modules come from the folder in ROOT, so the
 * same list can be timed for another copy of the code. Each call prints one row: its title and
 * three times in ms.
 */
const databaseUrl = 'postgres://lumatra@127.0.0.1:3129/world'
// Stands before the dynamic imports, so that a module that reads the environment while it loads
// finds these values. A static import would run ahead of them.
process.env.DATABASE_URL = databaseUrl
process.env.DATA_DIR = '/tmp/data-rights/bench'
process.env.PORT='3128'
const root = process.env.ROOT ?? '/work/wt/rights'
const { openDatabase } = await import(root + '/server/data/database')
const { openSession } = await import(root + '/server/data/access/tokens')
const { buildServer } = await import(root + '/server/http/server')
const { settings } = await import(root + '/server/settings')
const { db, listen, close } = await openDatabase({ databaseUrl, dataFolder: '' } as any)
const app = buildServer({ db, listen, settings })
const tokens: any = { nobody: '', known: await openSession(db, 1), usual: await openSession(db, 54321) }
const lists: any[] = [
  ['plans with 北京, page 20', 'plan/plan searchPlan', { page: 20, search: '北京' }],
  ['plans with 北京', 'plan/plan searchPlan', { page: 1, search: '北京' }],
  ['杭州 20', 'plan/plan searchPlan', { page: 20, search: '杭州' }],
  ['武夷山 20', 'plan/plan searchPlan', { page: 20, search: '武夷山' }],
  ['湖', 'plan/plan searchPlan', { page: 1, search: '湖' }],
  ['湖 20', 'plan/plan searchPlan', { page: 20, search: '湖' }],
  ['三日游 20', 'plan/plan searchPlan', { page: 20, search: '三日游' }],
  ['看海', 'plan/plan searchPlan', { page: 1, search: '延边 看海' }],
  ['new posts of friends', 'square/Friend getNoSee', {}, 'known'],
  ['trip cost', 'plan/bill/Info getInfo', { plan_id: 1 }, 'known'],
  ['who owes whom', 'plan/bill/Ainfo getAboutMyList', { plan_id: 1 }, 'known'],
  ['home feed', 'plan/Common getPlanHot', { page: 1 }],
]
for (const [title, call, fields, as = 'usual'] of lists) {
  const times: number[] = []
  // Rounds -3 to -1 only warm things up and are not counted; 0 to 24 give 25 times.
  for (let i = -3; i < 25; i++) {
    const s = performance.now()
    const r = await app.inject({ method: 'POST', url: '/api/' + call.replace(' ', '/'), headers: { token: tokens[as] }, payload: fields })
    if (r.json().code !== 1) console.log(r.body.slice(0, 200))
    if (i >= 0) times.push(performance.now() - s)
  }
  // Without a comparator the numbers would be sorted as text, 10.2 before 9.1.
  times.sort((a, b) => a - b)
  // Of 25 sorted times, index 12 is the median, 0 the fastest and 23 the second slowest, which
  // leaves out a single outlier.
  console.log(title.padEnd(30), times[12]!.toFixed(1), times[0]!.toFixed(1), times[23]!.toFixed(1))
}
await app.close(); await close()
process.exit()
