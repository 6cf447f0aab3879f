const date = '20\\d\\d[-/年.]\\d{1,2}[-/月.]\\d{1,2}日?'
const clock = '(?:[上中下]午|晚上|凌晨)?\\s?\\d{1,2}:\\d{2}(?::\\d{2})?'
/** Who wrote it when, as chats are copied: 阿敏 2027/3/28 21:20. Without a date, it is a name only where it comes again. Tabs are a table's. */
const sender = new RegExp(`^(?:(?<one>[^\\t]{1,16}?) +)?${date} +${clock}(?: +(?<other>[^\\s:：]{1,16})[:：]?)? *$|^(?<name>\\S{1,12}) +${clock} *$`)

/** 小王：远吗 and 我：不远, or 小王 20:11：远吗, and no 上午： in each of several days. */
const speaker = /^(?![早中午晚上下第]|d\d|day)(?<name>[^\s:：\d]{1,6})(?:[:：]|[ \t]+(?<at>\d{1,2}:\d{2})[:： \t])[ \t]*(?=\S)/i
const asks = /^[^\s:：]{1,6}[:：].*[吗呢？?]$/
/** A：锦里？ B：行 in one line. */
const inline = /(?<=[：:].{0,60})[ \t](?=[a-dq我你他她问答][：:])|(?<=[：:].{0,60}[。！？?!])(?=[a-dq问答][：:])/gi
const people = /^(?:[a-d问答我你他她爸妈娃]|[阿小老大二三](?![吃店街餐])\S{1,2}|爸爸|妈妈|姐姐?|哥哥?|弟弟?|妹妹?|儿子|女儿|闺女|孩子|爷爷|奶奶|外[公婆])$/i

/** The text without the names of those who speak, and who says each line, if it is a talk. */
export function heard(given: string): { text: string, speakers: string[] } {
  const lines = given.replace(inline, '\n').split('\n')
  const sent = lines.map(line => line.match(sender)?.groups)
  const repeated = (name: string) => sent.filter(groups => groups?.name === name).length > 1
  // What he wrote stands below: dates, times and places in each line are a plan.
  const isSent = lines.map((_, i) => sent[i] && i + 1 < lines.length && !sent[i + 1] && (!sent[i].name || repeated(sent[i].name)))
  const names = lines.map((line, i) => isSent[i] ? undefined : line.match(speaker)?.groups!.name)
  const told = names.filter(name => name !== undefined)
  const isTalk = told.length > new Set(told).size && new Set(told).size > 1 && (lines.some(line => asks.test(line)) || lines.every(line => !line.trim() || line.match(speaker)?.groups!.at) || told.every(name => people.test(name)))
  let last = ''
  const speakers = lines.map((_, i) => {
    const { one, other, name } = isSent[i] ? sent[i]! : {}
    return last = (one ?? other ?? name) || ((isTalk && names[i]) || last)
  })
  const text = lines.map((line, i) => isSent[i] ? '' : isTalk ? line.replace(speaker, '') : line).join('\n')
  return { text, speakers: new Set(speakers.filter(Boolean)).size > 1 ? speakers : [] }
}
