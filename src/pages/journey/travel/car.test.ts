// @vitest-environment happy-dom
import { mountPage } from '@tests/mountPage'
import { expect, it } from 'vitest'
import { setTransport } from '@/kit'
import { freshServer } from '../../../../server/testing'

// Orders a car for city 310100 and then for 110100, as the same user on one server, and expects
// both orders in the list. The first page never learns that its order arrived, so the second
// starts while the client can't know the outcome of the first.
it('a car for another city is another order, though no answer to the first one came', async () => {
  const server = await freshServer()
  async function order(city_code: string, isFirst: boolean) {
    const page = await mountPage(`/pages/journey/travel/about?city_code=${city_code}`, { server, as: 'lin', again: !isFirst })
    for (const [name, text] of [['姓名', '林'], ['电话', '13900000000']]) {
      await page.until(() => page.find(`[aria-label=${name}]`))
      const field = page.find<HTMLInputElement>(`[aria-label=${name}]`)!
      field.value = text!
      field.dispatchEvent(new Event('input'))
    }
    if (isFirst) {
      // The request is passed on, so the server stores the order, but the page gets no reply and
      // reports 网络异常.
      setTransport(async ({ url, headers, body }) => {
        await server.app.inject({ method: 'POST', url, headers, payload: body as object })
        return undefined
      })
    }
    await page.tap('立即预约定金300元')
    await page.until(() => isFirst ? page.dialogs.includes('网络异常') : page.path.includes('details'))
  }
  await order('310100', true)
  await order('110100', false)
  const { data } = await server.as('lin').call('baoche/Order getOrderList', { order_status: 'all' })
  // The later order stands first.
  expect(data!.map(({ route }) => route)).toEqual(['北京市', '上海市'])
})
