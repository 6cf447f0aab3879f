import type { Outcome } from '../outcome'
import type { Page, ShareEvent } from '../pages/page'
import { h } from 'vue'
import { clipboard } from '../device/clipboard'
import { toast } from '../dialogs/notices'
import { ask } from '../dialogs/questions'
import { outcome } from '../outcome'

export interface SharedCard {
  title: string
  /** The page that the card opens, with its query. */
  path: string
  imageUrl: string
  to: 'chat' | 'moments'
}

export type ShareProvider = (card: SharedCard) => Promise<Outcome<void>>

let site: string | undefined

/** Where others find this app, when the address that it was opened by leads nowhere from elsewhere. */
export function setSite(address: string | undefined) {
  site = address
}

export const siteAddress = () => site ?? location.origin

const linkTo = (path: string) => new URL(path.replace(/^(?=pages\/)/, '/'), siteAddress()).href

/** The phone's own share sheet; where there is none, the link is copied for whatever app it goes to. */
let provider: ShareProvider = async (card) => {
  const url = linkTo(card.path)
  if (navigator.share) {
    const sent = await navigator.share({ title: card.title, url }).then(() => outcome.done(undefined), outcome.thrown)
    // A phone refuses when the tap was too long ago.
    if (sent.ok || sent.why === 'cancelled')
      return sent
  }
  if (await clipboard.write(url))
    return told()
  const { default: CardView } = await import('./CardView.vue')
  const choice = await ask({ look: 'menu', title: '分享给好友', head: () => h(CardView, { card, link: url }), choices: ['复制链接'], cancelText: '取消' })
  if (choice !== 0)
    return outcome.cancelled()
  return await clipboard.write(url) ? told() : outcome.failed()
}

function told(): Outcome<void> {
  toast('链接已复制，快去发给好友吧')
  return outcome.done(undefined)
}

export const share = { card: (card: SharedCard) => provider(card) }

/** Sends the page's card, as its share hook fills it in. */
export function sharePage({ hooks, title, fullPath }: Page, from: ShareEvent['from'] = 'button') {
  const card = [...hooks.shareAppMessage].at(-1)?.({ from }) ?? {}
  return share.card({ title: card.title || title.value, path: card.path || fullPath, imageUrl: card.imageUrl ?? '', to: 'chat' })
}

/** Puts a real provider in place of the browser's. */
export function plugShare(other: ShareProvider) {
  provider = other
}
