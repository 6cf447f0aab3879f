/** Whoever goes alone says so, whomever he names beside that. */
const alone: { example: string, words: RegExp }[] = [
  { example: '想一个人回我俩度蜜月的青岛看看', words: /(?<![他她每另])一个人[去回玩走逛旅出]/ },
  { example: '老婆批了三天，我一个人', words: /(?:^|[，。,！!；;\s我就自己想先])一个人(?:$|[，。！!；;\s待])/ },
  { example: '同事说好，我先自己去踩个点', words: /我[先就想也只好决定]{0,3}自己[去走玩逛飞]/ },
  { example: '独自去大理 / solo trip', words: /独自|独行|单人(?![床房间])|\b(?:solo|alone)\b/i },
]
/** 原本一个人去，结果我妹非要跟 */
const meantAlone = /(?:原本|本来)[^，。]{0,4}一个人[^，。]*/g

export const isAlone = (text: string) => alone.some(({ words }) => words.test(text.replace(meantAlone, '')))
