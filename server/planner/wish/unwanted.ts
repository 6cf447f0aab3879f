/*
 * Finds the sights that a wish rules out by kind, without any of them being named. Each entry of
 * the table pairs the words for a kind with a test on a sight, so 索道免谈 leads from 索道 to the sights
 * whose names hold 索道 or 天梯. An entry counts once its words are refused in the text or its
 * `always` pattern matches, and the tests of those entries then go over the whole table of sights.
 * The result isn't narrowed to the cities of the trip.
 */
import type { Sight } from '../../services/gazetteer/tables'
import { distance } from '@contract/records/point'
import { cityOf } from '../../services/gazetteer/cities'
import { sights } from '../../services/gazetteer/tables'
import { any } from '../words'
import { refuses } from './verdicts'

const OUT_OF_TOWN = 25_000
/**
 * Measured from the city that the sight's code belongs to, not from where the traveller stays.
 */
const isFar = (sight: Sight) => distance(sight, cityOf(sight.city_code)) > OUT_OF_TOWN
/**
 * The words are pieces of patterns, so 陵(?!公园) passes over 陵公园. There is no g flag, or `test`
 * would carry its position from one sight to the next.
 */
function tells(words: string) {
  const said = new RegExp(any(words))
  return ({ name, note }: Sight) => said.test(name) || said.test(note)
}
const isUnderRoof = ({ name, label }: Sight) => label === '博物馆' || /[馆塔厅]$|商场|世界$/.test(name)
/**
 * The roof is asked first: a sight labelled 公园 whose name ends in 馆 is not outside.
 */
const isOutside = (sight: Sight) => !isUnderRoof(sight) && (['公园', '海滩', '乐园', '古镇', '观景'].includes(sight.label) || /海边|海滨|露天|爬/.test(sight.note) || /[湖山]$|大佛/.test(sight.name))

/** What can be refused as a kind, and the places of that kind, wherever they are. `always` needs no word against it. */
export const unwantedKinds: { example: string, things?: string, always?: RegExp, isOne: (sight: Sight) => boolean }[] = [
  { example: '不想再看见秦', things: '秦(?:始皇|朝|代)?(?![淮皇岭])', isOne: tells('秦始皇 秦代 秦朝') },
  { example: '清朝的东西看吐了', things: '清[朝代宫] 皇帝 皇宫 皇家 皇上', isOne: tells('清代 清朝 明清 圆明园 皇家 皇帝 皇宫 行宫') },
  { example: '民国的看腻了', things: '民国', isOne: tells('民国 总统府 中山陵') },
  { example: '打仗的都不看', things: '打仗 战争 抗战 死人 血腥 屠杀', isOne: tells('抗战 抗日 侵华 九一八 屠杀 战争 战俘 烈士 炮台') },
  { example: '陵墓一概不去', things: '陵墓 坟墓? 墓地? 死人', isOne: tells('陵(?!公园) 墓') },
  { example: '关在笼子里的动物不看', things: '动物(?:园|表演)? 笼子', isOne: sight => sight.label === '乐园' && tells('动物 海洋 极地 虎林')(sight) },
  { example: '索道免谈', things: '索道 缆车', isOne: ({ name }) => /索道|天梯/.test(name) },
  { example: '别排远的', things: '远的 (?<!想)出城 城外 郊[区外] 市区以?外 车程 单程 坐车超过', isOne: isFar },
  { example: '别让我们在外面淋着', things: '露天 户外 室外 淋[着雨湿]', always: /台风天|待在(?:室内|有空调)/, isOne: isOutside },
]

/** Places that nobody names, and that he won't see all the same. */
export function readUnwanted(text: string): Sight[] {
  // `matchAll` in `refuses` throws without the g flag.
  const refused = unwantedKinds.filter(({ things, always }) => always?.test(text) || (things && refuses(text, new RegExp(any(things), 'g'))))
  return refused.length ? sights.filter(sight => refused.some(({ isOne }) => isOne(sight))) : []
}
