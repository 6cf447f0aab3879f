/** Whoever goes alone says so, whomever he names beside that. */
const alone: { example: string, words: RegExp }[] = [
  { example: '想一个人回我俩度蜜月的青岛看看', words: /(?<![他她每另])一个人(?:[去回玩走逛]|旅[行游]|出[去门发])/ },
  { example: '老婆批了三天，我一个人', words: /(?:^|[，。,！!；;\s我就自己想先])一个人(?:$|[，。！!；;\s])/ },
  { example: '孩子住校，我终于能一个人待着了', words: /我[^，。他她]{0,5}一个人(?![带管照养])/ },
  { example: '同事说好，我先自己去踩个点', words: /我[先就想也只好决定]{0,3}自己[去走玩逛飞]/ },
  { example: '独自去大理 / solo trip', words: /独自|独行|孤身|单人(?![床房间])|\b(?:solo|alone)\b/i },
  { example: '帮表弟问的，他一个人去', words: /[他她]一个人去/ },
]
/** 原本一个人去，结果我妹非要跟 */
const meantAlone = /(?:原本|本来|原先|原定|以为)[^，。]{0,4}一个人[^，。]*/g

/** 妈妈说爸爸走不动，那就我和妈妈去: what was told before is settled. */
const onlyWe = /(?:那就|就|只有|只剩)(我(?:自己)?[和跟与带陪][^，。；\s]{1,8})/

export const isAlone = (text: string) => alone.some(({ words }) => words.test(text.replace(meantAlone, '')))

/** The part of the text that tells who goes, where somebody settles it himself. */
export const settled = (text: string) => text.match(onlyWe)?.[1] ?? text
