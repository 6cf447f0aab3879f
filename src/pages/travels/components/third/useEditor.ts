import type { InjectionKey } from 'vue'
import type { Editor } from './editor'
import type { ItemEditors } from './useItemEditors'
import type { ItemFlow } from './useItemFlow'
import { inject, provide } from 'vue'

/** Everything that the tabs, cards and sheets of the editor page share. */
interface EditorContext extends Editor {
  /** The way of new and changed items into the plan. */
  flow: ItemFlow
  /** What makes and changes them. */
  items: ItemEditors
}

const key: InjectionKey<EditorContext> = Symbol('editor')

export const provideEditor = (context: EditorContext) => provide(key, context)

/** The plan of the editor page around a component. */
export function useEditor(): EditorContext {
  const context = inject(key)
  if (!context)
    throw new Error('Only what stands in the plan editor has a plan to edit')
  return context
}
