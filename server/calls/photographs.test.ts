/*
 * Checks when a place gets a photograph and when a drawn picture. The picture service is the
 * server started by startStandIn, which also keeps a list of what it was asked, so a test can tell
 * a stored answer from a new request.
 */
import { startStandIn } from '@tests/standIn'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { foundPictures } from '../data/schema/place'
import { services, servicesFor } from '../services'
import { sights } from '../services/gazetteer/tables'
import { settings } from '../settings'
import { freshServer } from '../testing'

let standIn: Awaited<ReturnType<typeof startStandIn>>
let server: Awaited<ReturnType<typeof freshServer>>
beforeAll(async () => {
  standIn = await startStandIn()
  server = await freshServer()
  // Replaces the service on the shared object, so that look-ups go to the local server.
  services.pictures = servicesFor({ ...settings, picturesUrl: standIn.settings.PICTURES_URL }).pictures
})
afterAll(() => standIn.stop())

/**
 * Its position comes from the gazetteer's own table, so the first look-up matches it exactly.
 */
const temple = sights.find(({ name }) => name === '灵隐寺')!
const lookUp = async (place: object) => (await server.as('阿山').call('tools/Dowimg getFileImage', { model: { address_name: '灵隐寺', city: '杭州市', ...place } })).data!

it('a place gets its photograph, copied once into the own store with its page as credit', async () => {
  const { latitude, longitude } = temple
  const found = await lookUp({ latitude, longitude })
  expect(found).toMatchObject({ status: 'cache', url: expect.stringMatching(/^\/store\/.+\.png$/) })
  const file = await server.app.inject(found.url)
  // Bytes 1 to 3 of a PNG file spell its name; byte 0 isn't a letter.
  expect([file.statusCode, file.headers['content-type'], file.rawPayload.subarray(1, 4).toString()]).toEqual([200, 'image/png', 'PNG'])
  expect(await server.db.select().from(foundPictures)).toMatchObject([{ ownImage: found.url, credit: `https://commons.wikimedia.org/wiki/File:${encodeURIComponent('灵隐寺')}.png` }])

  // The second look-up sends the position as texts and must give the same answer without another
  // request.
  const asked = standIn.state.asked.length
  expect(await lookUp({ latitude: String(latitude), longitude: String(longitude) })).toEqual(found)
  expect(standIn.state.asked).toHaveLength(asked)
})

it.each([
  ['elsewhere', { latitude: 39.9, longitude: 116.4 }],
  ['without a position', {}],
])('one of the same name %s gets a drawn picture', async (_, place) => {
  // The name alone isn't enough: a position far away, or none, gets no photograph.
  expect(await lookUp(place)).toMatchObject({ status: 'cache', url: expect.stringContaining('/pictures/') })
})
