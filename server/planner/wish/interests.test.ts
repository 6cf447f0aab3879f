/*
 * Runs short wishes through `readInterests` and compares the names that come out, likes before
 * dislikes, so a row also fails when an interest turns up that it doesn't list.
 */
import { expect, it } from 'vitest'
import { readInterests } from './interests'

/** Refused kinds have a - before them. */
function told(text: string) {
  const { likes, dislikes } = readInterests(text)
  return [...likes.map(({ name }) => name), ...dislikes.map(({ name }) => `-${name}`)]
}

it.each([
  ['寺庙审美疲劳了', '-寺庙祈福'],
  ['博物馆一个都别给我排', '-博物馆'],
  ['博物馆，去年带学生看够了', '-博物馆'],
  ['我最烦看文物', '-博物馆'],
  ['爬山的免谈', '-爬山徒步'],
  ['no temples please', '-寺庙祈福'],
  ['博物馆越多越好', '博物馆'],
  ['博物馆别落下', '博物馆'],
  ['没逛过像样的博物馆', '博物馆'],
  ['不怕爬山', '爬山徒步'],
  ['天天泡沙滩都不腻', '海边沙滩'],
  ['我妈不去庙里，我爸非要去庙里', '寺庙祈福'],
])('%s', (text, ...names) => expect(told(text)).toEqual(names))
