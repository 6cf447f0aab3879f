/*
 * Gives one account two finished planner tasks, a list of places and a planned trip, each added
 * first and then ended with its result as JSON text.
 */
import type { PlaceProposal } from '@contract/records/proposal'
import type { Database } from '../data/database'
import { addTask, endTask } from '../data/plans/tasks'
import { pictures } from '../pictures/urls'
import { planTrip } from '../planner/trip'
import { sights } from '../services/gazetteer/tables'

const wish = '泉州三天，和外婆一起，走得慢一点，想吃当地的小吃'
/**
 * Serves as the content of the task and isn't parsed here; the places are named one by one below.
 */
const note = '苏州有空再去：拙政园、苏博、平江路听评弹、山塘街看灯、虎丘、金鸡湖'

/** What a ready account has asked the planner for; the list of places was made by an older version of the app. */
export async function fillTasks(db: Database, people: Map<string, number>): Promise<void> {
  const userId = people.get('林小满')!
  // A name that the table doesn't know is dropped, so the list gets shorter instead of holding
  // undefined.
  const places = ['拙政园', '苏州博物馆', '平江路', '山塘街', '虎丘山风景名胜区', '金鸡湖'].flatMap(name => sights.find(sight => sight.name === name) ?? [])
  const list: PlaceProposal = {
    name: '苏州收藏夹',
    note: '从一段文字里认出的地点，勾选后可以创建计划',
    journey: places.map(({ id, name, note }) => ({ name, note, image: pictures.place(id) })),
  }
  const older = await addTask(db, { userId, kind: 'list', content: note })
  await endTask(db, older.id, { status: 'done', name: list.name, result: JSON.stringify(list) })

  const trip = await planTrip(wish)
  const newer = await addTask(db, { userId, kind: 'wish', content: wish })
  await endTask(db, newer.id, { status: 'done', name: trip.name, result: JSON.stringify(trip) })
}
