import { alert, loading, pay } from '@/kit'
import { api, isLost } from '@/utils/core/fun'

/** A provider may take some seconds to tell the server of the money. */
const ASKED = 5
const PAUSE = 1000

/** Pays for the right to copy a plan; answers whether the reader has it now. However often it is tried, it is one order. */
export async function buyCopy(plan_id: number): Promise<boolean> {
  const order = await api.loginPost('plan/Order', 'addAppOrder', { plan_id }, true)
  if (order.code !== 1)
    return false
  if (!order.data)
    return true
  const { order_id, price, ...parameters } = order.data
  const paid = await pay('wechat', { price, parameters })
  if (!paid.ok) {
    await alert('支付失败')
    return false
  }
  return await hasArrived(order_id, parameters.prepayid)
}

async function hasArrived(order_id: number, receipt: string): Promise<boolean> {
  const done = loading('确认支付结果')
  for (let i = 0; i < ASKED; i++) {
    if (i)
      await new Promise(resolve => setTimeout(resolve, PAUSE))
    const reply = await api.loginPost('plan/Order', 'isPaid', { order_id, receipt })
    if (reply.code === 1 && reply.data) {
      done()
      return true
    }
    if (reply.code === 0 && !isLost(reply)) {
      done()
      await alert(reply.msg ?? '')
      return false
    }
  }
  done()
  await alert('支付结果确认中，请稍后再次点击复制，不会重复扣款')
  return false
}
