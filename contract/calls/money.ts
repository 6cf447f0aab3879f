import { z } from 'zod'
import { call, page } from '../call'

interface WalletRow {
  id: number
  avatar: string
  type_name: string
  title: string
  wallet: number
  createtime: number
}

export interface WalletLog {
  wallet_logs: { data: WalletRow[], last_page: number }
  /** What came in and went out by this choice of rows; the latter below 0. */
  income: number
  expend: number
}

export const moneyCalls = {
  /** `date` is "2026/5/1-2026/5/3", both days included, as they are in China. */
  'money.walletLog': call({
    wallet_type: z.literal('money'),
    status: z.enum(['all', 'add', 'reduce']),
    date: z.string().regex(/^\d{4}\/\d{1,2}\/\d{1,2}-\d{4}\/\d{1,2}\/\d{1,2}$/),
    page,
  }).answers<WalletLog>(),
}
