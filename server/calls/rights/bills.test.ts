import { addCategory } from '../../data/plans/billCategories'
import { bills } from '../../data/schema/bill'
import { author, members, testRights } from './frame'
import { plan, thing } from './things'

const expense = thing(async (db, { author }) =>
  db.insert(bills).values({ planId: await plan(), userId: author, payerId: author, icon: 'cup', category: '美食', price: 30, paidAt: new Date() }))
const category = thing(async (db, { author }) => (await addCategory(db, author, { icon: 'vuesax-linear-pet', name: '猫' }))!)

testRights({
  'plan/bill/Info getInfo': { who: members, fields: { plan_id: plan } },
  'plan/bill/Info getGroupList': { who: members, needs: [expense], fields: { plan_id: plan } },
  'plan/bill/Log getLogList': { who: members, needs: [expense], fields: { plan_id: plan } },
  'plan/bill/Config setBudgetPrice': { who: members, fields: { plan_id: plan, price: 500 } },
  'plan/bill/Temp removeTemp': { who: author, fields: { id: category } },
})
