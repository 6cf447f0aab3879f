import { z } from 'zod'
import { call, money, page, search, sendKey } from '../../call'

export interface MoneyRow {
  id: number
  /** Who brought the change about. */
  oper: { avatar: string }
  memo: string
  timeStr: string
  /** Yuan, below 0 where they went out. */
  wallet: number
}

export interface Withdrawal {
  id: number
  apply_type_text: string
  money: number
  status: 'waiting' | 'paid' | 'refused'
  status_text: string
  /** The account that it goes to, with all but its end hidden. */
  apply_info: string
  apply_sn: string
  charge_money: number
  createtime: number
}

const word = (lack: string) => z.string().trim().min(1, lack).max(50)

export const userMoneyCalls = {
  'user/Money getMoneyLog': call({ page, search }).answers<MoneyRow[]>(),
  /** From 1 yuan, or the whole balance. It leaves the balance at once. */
  'user/Money withdraw': call({ money, way: z.enum(['wechat', 'alipay', 'bank']), account: word('请输入收款账号'), holder: word('请输入收款人姓名'), key: sendKey }).answers<number>(),
  'user/Money getWithdrawLog': call({ page }).answers<Withdrawal[]>(),
}
