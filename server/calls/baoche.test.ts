/*
 * Follows a car order from the user's call through the desk's command and back to what the user
 * reads. Each test starts a server of its own, so neither sees the other's orders. The command
 * works on the same database as the calls.
 */
import { expect, it } from 'vitest'
import { carsCommand } from '../desk/commands/cars'
import { settings } from '../settings'
import { freshServer } from '../testing'

it('a car is wanted in a city, and its user hears what is settled', async () => {
  const { db, as } = await freshServer()
  const cars = (...words: string[]) => carsCommand.run({ db, settings }, ...words)
  const { data: id } = await as('lin').call('baoche/Order subOrder', { id: 2, city_code: '450300', user_name: '林', user_phone: '13900000000' })
  // Without words the command lists the orders. The code 450300 was turned into the city's name,
  // which serves as the route until the desk settles another.
  expect([await cars(), (await as('lin').call('baoche/Order getOrderInfo', { id: id! })).data?.route]).toEqual([expect.stringContaining('桂林市'), '桂林市'])
  await cars('driver', `${id}`, '陈师傅')
  expect((await as('lin').call('notify/Log getList', {})).data).toMatchObject([{ note: '陈师傅', path: `/pages/journey/travel/details?id=${id}` }])
})

it('a way that is settled stays when its user corrects his number, having got no answer to his order', async () => {
  const { db, as } = await freshServer()
  // The fixed key marks the second call as a repeat of the first; only the phone differs.
  const order = (user_phone: string) => as('lin').call('baoche/Order subOrder', { id: 2, city_code: '450300', user_name: '林', user_phone, key: 'its-answer-was-lost' })
  const { data: id } = await order('13900000000')
  await carsCommand.run({ db, settings }, 'way', `${id}`, '桂林—阳朔')
  await order('13900000001')
  // The repeat sends the bare city name as its route again, yet the settled way has to survive
  // while the new phone is taken over.
  expect((await as('lin').call('baoche/Order getOrderInfo', { id: id! })).data).toMatchObject({ user_phone: '13900000001', route: '桂林—阳朔' })
})
