import type { Seconds } from '@contract/records/plan'
import type { Editor } from './editor'
import { chainDates } from '@contract/records/plan'
import { confirm } from '@/kit'
import { time } from '@/utils/core/fun'

/** The start date of a plan and the dates of its days, which follow it unless the user says otherwise. */
export function useDates({ head, edit, changeHead }: Editor) {
  const date = (start: Seconds) => edit(days => chainDates(days, start))

  /** Takes a new start date, or none; false when the user would rather keep the old one. */
  return async (start: Seconds): Promise<boolean> => {
    const former = head.value.start_time || ''
    // The same day, chosen in another time zone, is another second.
    if (start === former || (start && former && time.dayOf(start) === time.dayOf(former)))
      return true
    if (start === '') {
      if (!await confirm('删除开始游玩时间将会移除所有天数下的日期？'))
        return false
      date('')
    }
    else if (former === '' || await confirm('变动游玩时间是否自动更新天数下的日期？')) {
      date(start)
    }
    changeHead({ start_time: start })
    return true
  }
}
