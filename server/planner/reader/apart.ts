import type { Section } from './marked'
import { outside, splitOutside } from './brackets'
import { numberOf } from './marks'

const heads = /(?<=^|[\s；。：！，])(?:[一二三四五六七八九十]|\d{1,2})(?=[、.．，\s](?![个间张人位大小晚天份]))|[①②③④⑤⑥⑦⑧⑨⑩❶❷❸❹❺❻❼❽❾❿]/g

/** 贵州7天：①集合 … ⑦散伙: where each number stands, if there are as many as days. */
function numbersIn(text: string, count: number): number[] {
  const starts: number[] = []
  for (const { 0: word, index } of text.matchAll(heads)) {
    if (numberOf(word) === starts.length + 1)
      starts.push(index)
  }
  return starts.length === count ? starts : []
}

/** Each group begins with a part that tells a stop, and the first with whatever stands before it. */
function byStops(parts: readonly string[], hasStops: (text: string) => boolean): string[][] {
  const starts = [0, ...parts.flatMap((part, i) => hasStops(part) ? i : []).slice(1)]
  return starts.map((start, i) => parts.slice(start, starts[i + 1]))
}

/** 前两天：洪崖洞、解放碑；李子坝、鹅岭: days that are told together, each with its own number, line or sentence. */
export function apart(section: Section, hasStops: (text: string) => boolean): Section[] {
  const { day, count } = section
  if (!day || count < 2)
    return [section]
  const text = section.lines.join('\n')
  const numbers = numbersIn(outside(text), count)
  const days = numbers.length
    ? numbers.map((start, i) => text.slice(i && start, numbers[i + 1]).split('\n'))
    : [/\n/g, /[；。｜|\n]/g].map(signs => byStops(splitOutside(text, signs).filter(Boolean), hasStops)).find(({ length }) => length === count)
  return days?.map((lines, i) => ({ ...section, day: day + i, count: 1, lines })) ?? [section]
}
