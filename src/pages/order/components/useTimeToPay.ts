import type { MallOrder } from '@contract/records/shop'
import { computed, onBeforeUnmount, ref } from 'vue'
import { onHide, onShow } from '@/kit'

const two = (number: number) => String(number).padStart(2, '0')

/** How long an order may still be paid, by the phone's clock, once a second while its page is seen. */
export function useTimeToPay(order: () => MallOrder | undefined) {
  const now = ref(Date.now())
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)
  onShow(() => {
    stop()
    now.value = Date.now()
    timer = setInterval(() => { now.value = Date.now() }, 1000)
  })
  onHide(stop)
  onBeforeUnmount(stop)

  /** In seconds; nothing for an order without an end. */
  const left = computed(() => {
    const end = order()?.ext_arr?.expired_time
    return end === undefined ? undefined : Math.ceil(end - now.value / 1000)
  })
  const timeText = computed(() => {
    if (left.value === undefined)
      return ''
    return left.value > 0 ? `支付剩余时间 ${two(Math.floor(left.value / 60))}:${two(left.value % 60)}` : '订单已过期!'
  })
  return { timeText, isOver: computed(() => left.value !== undefined && left.value <= 0) }
}
