/**
 * Cuts a text that weighs plans with letters down to the one that was chosen. The labels before
 * the choice part the text; the chosen plan's parts stay in it, and the other plans are handed
 * back as words.
 */
const letter = '(?<letter>[a-d]|(?<=方案|路线)[一二三四\\d])'
const plan = '(?:plan|方案|路线|选项)?\\s?'
/** A.鼓山 / Plan B（雨）： */
const label = new RegExp(`(?<![a-z\\d])${plan}${letter}(?:[.、:：]\\s*|(?=[（\\s]))`, 'gi')
/** 定了去B, 最后走的Plan B */
const choice = new RegExp(`(?:[选去走定投用按挑]|执行)(?:[了的是]|的是)?[选去走]?\\s?${plan}${letter}(?![a-z\\d])`, 'i')

/** Of several plans with letters, the one that was chosen is the trip; the others stay words. */
export function chosenOf(text: string): { text: string, others: string[] } {
  const chosen = text.match(choice)
  const labels = [...text.slice(0, chosen?.index).matchAll(label)]
  const isChosen = ({ groups }: RegExpMatchArray) => groups!.letter!.toLowerCase() === chosen!.groups!.letter!.toLowerCase()
  if (!chosen || labels.length < 2 || !labels.some(isChosen))
    return { text, others: [] }
  // The last plan ends where the sentence or line of the choice begins, and never before its own
  // label.
  const end = Math.max(text.lastIndexOf('\n', chosen.index), text.lastIndexOf('。', chosen.index), labels.at(-1)!.index + 1)
  const parts = labels.map((label, i) => ({ label, told: text.slice(label.index, labels[i + 1]?.index ?? end) }))
  const own = parts.filter(({ label }) => isChosen(label)).map(({ label, told }) => told.slice(label[0].length))
  // A.鼓山。B.西湖。定了去B becomes 西湖。定了去B, and A.鼓山。 goes to the others.
  return {
    text: text.slice(0, labels[0]!.index) + own.join('\n') + text.slice(end),
    others: parts.filter(({ label }) => !isChosen(label)).map(({ told }) => told.trim()),
  }
}
