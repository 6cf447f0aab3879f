/** What a message calls old or new: 原车票, 新航班. */
const named = '[车机]?票|航班|车次|班次|行程|列车|计划|时间|日期|座位|登机口|检票口|出发|起飞|开车'

/** What opens the part of a message that tells of the time before a delay or a change, and of the time after it. */
const openers: { example: string, opens: Age, words: RegExp }[] = [
  { example: '原定09:00起飞', opens: 0, words: new RegExp(`(?<![太中三固平草])原(?:${named}|[定订购为乘先本来的: ]|(?=[A-Z\\d]))`, 'g') },
  { example: '改签前, (WAS 12:10), ORIGINAL DEPARTURE', opens: 0, words: /(?:改签|变更|调整|更改)(?:之|以)?前|本来|(?<![A-Z])(?:WAS(?: AT)?(?= \d)|ORIGINAL|PREVIOUS|OLD(?= ))/g },
  { example: 'G7081退了，留G7085', opens: 0, words: /(?<![A-Z\d])(?=[A-Z\d]{2,6}次?(?:航班)?已?(?:退|作废|取消))/g },
  { example: '现预计11:30起飞', opens: 2, words: /预计|实际(?!承运|乘)|最新|替代|现(?=[计改定将已为在\s\d])/g },
  { example: '新车票：G6117', opens: 2, words: new RegExp(`新(?:${named}|[的: ])`, 'g') },
  { example: '改签为G89', opens: 2, words: /(?:改签|变更|更改|更换|更新|调整|改期|改[乘坐飞买订抢]?|换)(?:成功)?(?:了?(?:[至到为]|成(?!功[\s\S]+(?:改签[至到为]|新[车票])))|后|了?(?=\s*[A-Z\d])(?![\s\S]+改签[至到为成]))/g },
  { example: 'CA1367 → CA1371', opens: 2, words: /(?<=[A-Z]\d{2,4} ?)(?:→|-?>)(?= ?[A-Z\d]?[A-Z]\d{2})/g },
  { example: '丹东-上海虹桥，乘车区间：沈阳-济南西', opens: 2, words: /乘[坐车]区间/g },
  { example: '航班取消，为您安排9C6427', opens: 2, words: /取消(?=\s*[,。;])/g },
  { example: 'K9次？不对，是K599; 不是七点那班，是八点半的', opens: 2, words: /不对|更正|说错|[哦噢啊呃]不|(?<=[, ])不(?=[, ])|[, ]是(?<=不是[^。;\n]{0,14})/g },
  { example: '推迟到11:30', opens: 2, words: /(?:推迟|延迟|延误|延后|顺延|提前|晚点)[至到为](?=\D{0,4}\d)/g },
]

/** 0 for what no longer holds, 1 for what is simply told, 2 for what came in its place. */
export type Age = 0 | 1 | 2

/** How new each part of a message is. What is old ends with its clause, what is new with the next old thing. */
export function agesIn(text: string): (at: number) => Age {
  const turns: { at: number, age?: Age }[] = [
    ...openers.flatMap(({ opens, words }) => [...text.matchAll(words)].map(({ index }) => ({ at: index, age: opens }))),
    ...[...text.matchAll(/[,。;)\n]/g)].map(({ index }) => ({ at: index })),
  ].sort((a, b) => a.at - b.at)
  let around: Age = 1
  const ages = turns.map(({ at, age }) => {
    around = age || around
    return { at, age: age ?? around }
  })
  return at => ages.findLast(turn => turn.at <= at)?.age ?? 1
}

/** Those that hold now: the newest that are told. */
export function newest<Piece extends { age: Age }>(pieces: readonly Piece[]): Piece[] {
  const age = Math.max(...pieces.map(piece => piece.age))
  return pieces.filter(piece => piece.age === age)
}
