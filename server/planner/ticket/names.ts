import { partOfDay, weekday } from '../words'

/** A place on a ticket. A town has no name of an airport where it has several, until one of them is told. */
export interface Place {
  town: string
  name?: string
  /** Its town is on record here; else it was taken for a name by what stands around it. */
  isKnown: boolean
}

export const han = '[\\u4E00-\\u9FFF]'

/** Words that stand beside stations, airports and times, and name no place. */
export const common = `出发|到达|起飞|降落|抵达|前往|候[车机]|开车|发车|始发|终点|检票|现|预计|计划|实际|大[概约]|约|左右|时候|今|明|次日|当日|历时|全程|直达|${partOfDay}|${weekday}|[一二]等|商务|无座|[硬软][座卧]|[到进出车本该各]站|[上下]一?站|[到本该各]机场`

/** A name that no table has begins behind one of these words, or where the Chinese text begins. */
export const beginning = `(?:(?<=[次号自次从由至到往飞])|(?<=[到抵]达)|(?<!${han}))(?![号次自从由至到往]|(?<=[到抵])达|${common})`

/** A company, an office or a clock is no place to leave from. */
export const noPlace = '(?!航空|航司|铁路|公安|客运|银行|(?<=北京)时间|旅|[市省局])'

/** The longest first, since 北京 is the beginning of 北京南. */
export const anyOf = (words: Iterable<string>) => `(?:${[...new Set(words)].filter(word => word.length > 1).sort((a, b) => b.length - a.length).join('|')})`
