/*
 * Hands digest to workBeside on import; async turns its throws into rejections.
 */
import type { NoteText } from './digest'
import { workBeside } from '../../beside'
import { digest } from './digest'

workBeside(async (note: NoteText) => digest(note))
