/*
 * Joins both sets of handlers; the type demands one for each AI call.
 */
import type { aiCalls } from '@contract/calls/ai'
import type { Handlers } from '../handler'
import { adviceHandlers } from './advice'
import { journeyHandlers } from './journey'

export const aiHandlers: Handlers<typeof aiCalls> = { ...adviceHandlers, ...journeyHandlers }
