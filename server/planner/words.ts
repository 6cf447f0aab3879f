/** One of the words, the longest first. */
export const any = (words: string) => `(?:${words.trim().split(/\s+/).sort((a, b) => b.length - a.length).join('|')})`

/** Whoever says so takes back what he said before. */
export const takesBack = `(?:(?:[哦噢啊呃额诶哎嗯]+不是(?=[，,]?〔)|[哦噢啊呃额诶哎]*(?:不对(?!称)|不{2,})|[说打写记搞看弄](?:错|岔|混)了?|[写搞弄说]反了?|反过来|[哦噢啊]不(?=[，,是])|(?<=[，,、…\\s])不是(?=[，,、…])|(?<=[，,。.…！!～~—\\s])(?:等等|等一?下|慢着|算了)(?!$)|[啊呀]?呸|(?<=[…，。吧])(?:好像|应该)是(?=〔)|no wait|sorry))`
