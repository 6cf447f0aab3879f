import IconLink from '~icons/solar/link-linear'
import IconText from '~icons/solar/text-linear'

/** What places can be read from. */
export const noteModes = {
  xiaohongshu: { name: '小红书', placeholder: '请输入小红书地址', icon: IconLink },
  text: { name: '文本', placeholder: '请输入文本内容', icon: IconText },
}
export type NoteMode = keyof typeof noteModes
