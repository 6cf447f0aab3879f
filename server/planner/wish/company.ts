import { numeral, readNumber } from './numbers'

/** Who travels. */
export interface Company {
  people: number
  /** The text tells how many. */
  isTold: boolean
  children: boolean
  /** Somebody too small for long ways. */
  small: boolean
  elders: boolean
}

const MOST = 50
const hasChildren = /亲子|遛娃|带娃|孩子|小孩|宝宝|儿童|小朋友|儿子|女儿|娃|一家三口|一家四口|[一二两三]小/
const hasSmall = /宝宝|婴儿|推车|[一二两三1-5]岁/
const hasElders = /父母|爸妈|老人|长辈|爷爷|奶奶|外婆|外公|姥姥|姥爷|老爸|老妈|我妈|我爸|妈妈|爸爸|公婆|岳父|岳母/

export function readCompany(text: string): Company {
  const people = readPeople(text)
  return {
    people: Math.min(Math.max(Math.round(people ?? 1), 1), MOST),
    isTold: people !== undefined,
    children: hasChildren.test(text),
    small: hasSmall.test(text),
    elders: hasElders.test(text),
  }
}

function readPeople(text: string): number | undefined {
  const [, some, others] = text.match(new RegExp(`(${numeral})[大男](${numeral})[小女]`)) ?? []
  if (some)
    return readNumber(some) + readNumber(others!)
  const [, told] = text.match(new RegExp(`人数\\s*[:：]?\\s*(${numeral})`))
    ?? text.match(new RegExp(`[一全]家(${numeral})口`))
    ?? text.match(new RegExp(`(${numeral})\\s*(?:个|位)?\\s*(?:人(?![均生文民气少多])|大人|大?女生|大?男生|姐妹|同学|大?学生|朋友|闺蜜|兄弟|people|persons)`, 'i')) ?? []
  if (told && readNumber(told) > 0)
    return readNumber(told)
  if (/一个人|独自|自己去|单人|solo|alone/i.test(text))
    return 1
  if (/(?:[我老]爸|爸爸)[^。]*(?:[我老]妈|妈妈)|(?:[我老]妈|妈妈)[^。]*(?:[我老]爸|爸爸)|爸妈|父母|公婆|爷爷奶奶|外公外婆|一家人|全家|家庭/.test(text))
    return 3
  if (/亲子|遛娃|闺蜜|情侣|夫妻|夫妇|两口子|男朋友|女朋友|男友|女友|老公|老婆|对象|蜜月|结婚|girlfriend|boyfriend|wife|husband|couple|纪念日|女儿|儿子|[和跟带陪同与](?:我|着)?[^，。,]{0,4}(?:朋友|老人|长辈|[宝妈爸孩娃]|闺蜜|同学|同事|儿子|女儿|外婆|奶奶)/.test(text))
    return 2
  return undefined
}
