import { afterEach, expect, it, vi } from 'vitest'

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
