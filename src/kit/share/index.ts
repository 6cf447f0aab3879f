import type { Outcome } from '../outcome'
import type { Page, ShareEvent } from '../pages/page'
import { h } from 'vue'
import { standIn } from '../dialogs/standIn'

export interface SharedCard {
  title: string
  /** The page that the card opens, with its query. */
  path: string
  imageUrl: string
  to: 'chat' | 'moments'
}

export type ShareProvider = (card: SharedCard) => Promise<Outcome<void>>

let provider: ShareProvider = async (card) => {
  const { default: CardView } = await import('./CardView.vue')
  return standIn({
    title: card.to === 'chat' ? '分享给微信好友' : '分享到朋友圈',
    head: () => h(CardView, { card }),
    agree: '发送',
    refuse: '拒绝授权',
  })
}

export const share = { card: (card: SharedCard) => provider(card) }

/** Sends the page's card, as its share hook fills it in. */
export function sharePage({ hooks, title, fullPath }: Page, from: ShareEvent['from'] = 'button') {
  const card = [...hooks.shareAppMessage].at(-1)?.({ from }) ?? {}
  return share.card({ title: card.title || title.value, path: card.path || fullPath, imageUrl: card.imageUrl ?? '', to: 'chat' })
}

/** Puts a real provider in place of the local one. */
export function plugShare(other: ShareProvider) {
  provider = other
}
