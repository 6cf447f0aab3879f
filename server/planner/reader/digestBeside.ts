import type { NoteText } from './digest'
import { workBeside } from '../../beside'
import { fairLine } from '../../fairLine'
import { digest } from './digest'

workBeside(fairLine({ places: 1 }), async (note: NoteText) => digest(note))
