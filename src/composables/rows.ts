import type { DataOf } from '@contract/call'
import type { CallName, Calls } from '@contract/calls'

type Received<Name extends string> = Name extends CallName ? DataOf<Calls[Name]> : unknown

/** A row as its call promises it. A page may also choose its call while it runs: such rows are its own to know. */
type RowOf<Name extends string> = Received<Name> extends (infer Row)[] ? Row : Record<string, any>

/** What the loader keeps of a list's row. */
export type ListRow<Controller extends string, Action extends string, Added = unknown>
  = RowOf<`${Controller} ${Action}`> & Added & { /** Its place in the list. */ nowIndex: number }
