/*
 * Puts Chinese words in place of English ones for times, transport and strength, so that patterns
 * written for Chinese can read a mixed text. The table is turned into patterns once, and each of
 * them then works on what the one before it has left.
 */
import { any } from '../words'

/** What people who mix their languages say of times and of their strength. */
const words: [english: string, chinese: string][] = [
  ['landing land lands landed touchdown', '落地'],
  ['arriving arrive arrives arrived arrival', '到达'],
  ['leaving leave leaves departing depart departs departure head\\shome heading\\shome', '离开'],
  ['flights? planes? fly(?:ing)?(?:\\s(?:out|home|back))? flies(?:\\sout)?', '飞机'],
  ['trains?', '火车'],
  ['mornings?', '上午'],
  ['noon midday', '中午'],
  ['afternoons?', '下午'],
  ['evenings? nights?(?!\\s*(?:in|at|market))', '晚上'],
  ['last\\sday', '最后一天'],
  ['before by', '前'],
  ['after from', '以后'],
  ['bad\\sknees? knee\\spain hip\\sreplacement knee\\sreplacement (?:can\'?t|cannot|hard\\sto|trouble)\\swalk(?:ing)?', '膝盖不好'],
  ['easy relax(?:ed|ing)? slow(?:ly|er)? chill laid-?back leisurely gentle', '轻松'],
  ['(?:don\'?t|do\\snot|not|nothing|isn\'?t|without|no|hates?|avoid)\\s(?:\\w+\\s){0,4}?(?:tight|packed|tiring|exhausting|rush(?:ed|ing)?|hectic|rushed|much\\swalking|too\\sfull)', '别太累'],
  ['baby infant toddler newborn stroller pram', '宝宝'],
  ['wheelchair', '轮椅'],
  ['pregnant', '怀孕'],
  ['breaks tired? tires\\seasily tire\\seasily', '得歇'],
  ['grandma grandpa grandparents', '奶奶'],
]
/**
 * Letters on either side rule a match out, so training holds no train, while digits and Chinese
 * characters may touch the word.
 */
const known = words.map(([english, chinese]) => [new RegExp(`(?<![a-z])${any(english)}(?![a-z])`, 'gi'), chinese] as const)

/** The text with its English words for times and strength in Chinese. */
export function inChinese(text: string): string {
  // Without three Latin letters in a row the text comes back unchanged, which spares it all the
  // replacements.
  return /[a-z]{3}/i.test(text) ? known.reduce((text, [english, chinese]) => text.replace(english, chinese), text) : text
}
