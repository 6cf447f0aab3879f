import { afterAll, beforeAll, expect, it } from 'vitest'
import { startLumatra } from './browser'
import { startStandIn } from './standIn'

// The app with services outside, as a traveller meets them.

let standIn: Awaited<ReturnType<typeof startStandIn>>
let lumatra: Awaited<ReturnType<typeof startLumatra>>
beforeAll(async () => {
  standIn = await startStandIn()
  lumatra = await startLumatra(standIn.settings)
})
afterAll(async () => {
  await lumatra.stop()
  standIn.stop()
})

/** The page that picks places, as one who is signed in sees it. */
async function openPicker() {
  // Any page of the app would do: it gives the origin that the relative request and `localStorage`
  // need. The picker is opened afterwards and so starts with the token.
  const phone = await lumatra.phone('/pages/login/login')
  await phone.evaluate(async () => {
    const reply = await fetch('/api/user/Login/accountLogin', { method: 'POST', headers: { 'content-type': 'application/json' }, body: '{"account":"13800000001","password":"246810"}' })
    localStorage.setItem('token', JSON.stringify((await reply.json()).data.token))
  })
  await phone.goto(`${lumatra.address}/pages/component/continuous?selectMode=multiple`)
  return phone
}

it('a noodle shop that only the map knows is found, on a map with tiles', async () => {
  const phone = await openPicker()
  await phone.getByPlaceholder('搜索地点').fill('西湖')
  await phone.getByText('西湖面馆', { exact: true }).last().waitFor()
  await phone.locator('.leaflet-tile-loaded').first().waitFor()
})

it('without the services, the places on record are found, on a drawn map', async () => {
  // The mood stays silent from here on; a test added below would have to set it back.
  standIn.state.mood = 'silent'
  const phone = await openPicker()
  await phone.getByPlaceholder('搜索地点').fill('灵隐')
  await phone.getByText('杭州市 灵隐路法云弄1号').waitFor()
  await phone.locator('.leaflet-land-pane canvas').waitFor({ state: 'attached' })
  expect(await phone.getByText('灵隐寺面馆').count()).toBe(0)
})
