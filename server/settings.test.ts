import { afterEach, expect, it, vi } from 'vitest'
import { settingFaults } from './settingFaults'

afterEach(() => vi.unstubAllEnvs())

const open = { placesUrl: expect.stringContaining('https://'), weatherUrl: expect.stringContaining('https://'), routesGap: 1000, mapDatum: 'WGS-84', mapCredit: '© OpenStreetMap contributors' }

it.each([
  ['nothing', {}, { placesUrl: '', routesUrl: '', mapTiles: '', mapDatum: 'GCJ-02' }],
  ['the open services', { ONLINE: '1' }, open],
  ['a server of one\'s own, alone', { PLACES_URL: 'http://localhost:2322/' }, { placesUrl: 'http://localhost:2322', weatherUrl: '', mapTiles: '' }],
  ['one\'s own routes among open services', { ONLINE: '1', ROUTES_URL: 'http://localhost:5000/route/v1/driving' }, { ...open, routesGap: 0 }],
  ['one\'s own tiles among open services', { ONLINE: '1', MAP_TILES: 'https://t.example/{z}/{x}/{y}.png', MAP_CREDIT: '图商' }, { ...open, mapDatum: 'GCJ-02', mapCredit: '图商' }],
])('asks %s', async (_, env, expected) => {
  for (const name of ['ONLINE', 'PLACES_URL', 'ROUTES_URL', 'WEATHER_URL', 'PICTURES_URL', 'MAP_TILES', 'MAP_DATUM', 'MAP_CREDIT', 'DATABASE_URL'])
    vi.stubEnv(name, (env as Record<string, string>)[name] ?? '')
  vi.resetModules()
  const { settings } = await import('./settings')
  expect(settings).toMatchObject(expected)
})

it.each([
  [{}, []],
  [{ AI_URL: 'http://localhost:11434/v1', AI_MODEL: 'small', TRUSTED_PROXY: '127.0.0.1, 10.0.0.0/8', READY_PASSWORD: '975310', ROUTES_URL: 'http://localhost:5000/{profile}/', DATABASE_URL: 'postgres://lin@localhost/lumatra', PROCESSES: '2', SMS_URL: '' }, []],
  [{ AI_URL: 'localhost:11434/v1' }, ['AI_URL', 'AI_MODEL']],
  [{ READY_PASSWORD: 'sesame', SMS_URL: 'sms.example' }, ['SMS_URL', 'READY_PASSWORD']],
  [{ TRUSTED_PROXY: 'nginx', PROCESSES: 'all', DATABASE_URL: 'localhost', ONLINE: 'true' }, ['DATABASE_URL', 'PROCESSES', 'TRUSTED_PROXY', 'ONLINE']],
  [{ COS_BUCKET: 'travel-1250000000', COS_REGION: 'ap-shanghai' }, ['COS_SECRET_ID']],
])('of %j, a start names what can\'t work: %j', (env, named) => {
  const faults = settingFaults(env)
  expect(faults).toEqual(named.map(name => expect.stringContaining(name)))
  expect(faults.join()).not.toContain('sesame')
})
