/*
 * Serves packing checklists: a fixed set that is the same for everybody, and the ones a user has
 * saved. Saved lists are read, kept and removed under the user's own id.
 */
import type { planGoalCalls, PresetList } from '@contract/calls/plan/goal'
import type { Handlers } from '../handler'
import { keepChecklist, listChecklists, removeChecklist } from '../../data/plans/goals'
import { ok, ownRows, refuse, signedIn } from '../handler'

const presets: PresetList[] = [
  { name: '出行必备', data_json: ['身份证', '手机和充电器', '充电宝', '银行卡和少量现金', '钥匙', '口罩和纸巾', '雨伞', '水杯'] },
  { name: '衣物', data_json: ['换洗内衣', '外套', '舒适的鞋', '睡衣', '袜子', '帽子', '泳衣'] },
  { name: '洗漱护肤', data_json: ['牙刷牙膏', '洗面奶', '防晒霜', '护肤品', '毛巾', '梳子', '剃须刀'] },
  { name: '常备药品', data_json: ['感冒药', '肠胃药', '创可贴', '晕车药', '驱蚊液', '过敏药', '体温计'] },
  { name: '带孩子出门', data_json: ['户口本', '纸尿裤', '奶粉和奶瓶', '换洗衣物', '湿巾', '退烧药', '玩具和绘本', '推车'] },
  { name: '海边', data_json: ['泳衣', '防晒霜', '墨镜', '拖鞋', '防水袋', '浴巾', '帽子'] },
  { name: '爬山徒步', data_json: ['登山鞋', '登山杖', '冲锋衣', '头灯', '饮用水', '能量零食', '垃圾袋'] },
  { name: '出发前检查', data_json: ['车票机票', '酒店订单', '景点预约', '关水关电关煤气', '倒掉垃圾', '给手机下载离线地图'] },
]

/**
 * Saving a checklist keeps the names and drops the ticks: an item sent as { name: '雨伞', isOk: true
 * } is stored with isOk false, so the list starts unticked whenever it is used. Removing one that
 * isn't found under this user is refused.
 */
export const planGoalHandlers: Handlers<typeof planGoalCalls> = {
  'plan/Goal getSysList': () => ok(presets),
  'plan/Goal getList': ownRows(({ db, me }, { page }) => listChecklists(db, me.id, page)),
  'plan/Goal editData': signedIn(async ({ db, me }, { model: { name, data_json } }) =>
    ok(await keepChecklist(db, me.id, name, data_json.map(({ name }) => ({ name, isOk: false }))), '保存成功')),
  'plan/Goal removeData': signedIn(async ({ db, me }, { id }) =>
    await removeChecklist(db, me.id, id) ? ok(true, '删除成功') : refuse('模板不存在')),
}
