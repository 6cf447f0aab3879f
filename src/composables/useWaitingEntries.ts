import type { EntryDraft } from '@/store/entryDrafts'
import { computed, watch } from 'vue'
import { entryDrafts, readEntryDrafts } from '@/store/entryDrafts'
import { whenSignedIn } from '@/utils/core/fun'

/** A trip's expenses or diary posts that aren't on the server yet, or those of all trips; `sent` runs when some of them have gone. */
export function useWaitingEntries(kind: 'bill' | 'diary', planId: () => number | undefined, sent?: () => unknown) {
  whenSignedIn(readEntryDrafts)
  const isOurs = (draft: EntryDraft) => (draft.kind ?? 'bill') === kind && (!planId() || Number(draft.model.plan_id) === planId())
  const waiting = computed(() => entryDrafts.value.filter(isOurs))

  watch(() => waiting.value.length, (now, before) => now < before && sent?.())
  return waiting
}
