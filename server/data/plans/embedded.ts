import type { PlanCardRecord } from '@contract/records/plan'
import type { Database } from '../database'
import { Buffer } from 'node:buffer'
import { randomUUID } from 'node:crypto'
import { inArray } from 'drizzle-orm'
import { plans } from '../schema/plan'
import { listCards } from './cards'

interface Embedded { type: 'plan', value: PlanCardRecord }

function isEmbedded(value: Partial<Embedded> | null): value is Embedded {
  return value?.type === 'plan' && Number(value.value?.id) > 0
}

const mark = randomUUID()

/** The days between the cards of other plans, and these cards as they were picked: taken apart once for each version. */
const known = new WeakMap<Buffer, { between: Buffer[], cards: PlanCardRecord[] }>()

function takeApart(content: Buffer) {
  const cards: PlanCardRecord[] = []
  const text = JSON.stringify(JSON.parse(content.toString(), (_, value) => isEmbedded(value) ? { ...value, value: `${mark}${cards.push(value.value)}` } : value))
  const parts = { between: text.split(new RegExp(`"${mark}\\d+"`)).map(piece => Buffer.from(piece)), cards }
  known.set(content, parts)
  return parts
}

const closed = { name: '该计划未公开', image: '', note: '', city_list: [], user_id: 0, userInfo: { id: 0, nickname: '', avatar: '' }, joinUserInfoListMini: [], status: 0 }

/**
 * The days as somebody reads them: of other plans that stand there he sees what lists would show him today.
 * Members save them again: they have a card's figures as it was picked while its plan is as open to them as then, so that a like there changes nothing here.
 */
export async function showEmbedded(db: Database, me: number | undefined, content: Buffer, isMember = false): Promise<Buffer> {
  if (!content.includes('"type":"plan"'))
    return content
  const { between, cards } = known.get(content) ?? takeApart(content)
  const ids = [...new Set(cards.map(({ id }) => Number(id)))]
  const shown = ids.length ? await listCards(db, me, { where: inArray(plans.id, ids), size: ids.length }) : []
  function show(card: PlanCardRecord): PlanCardRecord {
    const today = shown.find(({ id }) => id === Number(card.id))
    if (!today)
      return { ...card, ...closed }
    const isAsPicked = card.status !== closed.status && (!card.note || today.note)
    // Its author may have taken words or a picture out since, and whoever travels there closed his account.
    const { name, image, note, user_id, userInfo, joinUserInfoListMini } = today
    return isMember && isAsPicked ? { ...card, name, image, note, user_id, userInfo, joinUserInfoListMini } : today
  }
  return Buffer.concat(between.flatMap((piece, i) => i ? [Buffer.from(JSON.stringify(show(cards[i - 1]!))), piece] : [piece]))
}
