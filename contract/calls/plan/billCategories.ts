import { z } from 'zod'
import { call, id } from '../../call'

/** What money went to. Expenses store both fields: categories are told apart by the pair. */
export interface BillCategory { name: string, icon_code: string }
export interface OwnBillCategory extends BillCategory { id: number }

export const planBillCategoryCalls = {
  /** The categories that everybody has. */
  'plan/bill/Temp getSysTemp': call({}).answers<BillCategory[]>(),
  'plan/bill/Temp getUserUp': call({}).answers<OwnBillCategory[]>(),
  /** The icons that an own category may have. */
  'plan/bill/Temp getIconList': call({}).answers<{ icon_code: string }[]>(),
  'plan/bill/Temp upTemp': call({ icon: z.string().min(1, '请选择图标').max(60), name: z.string().trim().min(1, '请输入分类名称').max(10, '分类名称太长') }).answers<number>(),
  'plan/bill/Temp removeTemp': call({ id }).answers<boolean>(),
}
