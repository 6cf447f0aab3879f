import { decide } from '@/kit'

/** What only its user has seen goes into a plan that others read if he wants it, such as tickets, which name their travellers. Nothing when he puts that off. */
export const takesAlong = (what = '票根图') => decide({ content: `别人也能看到这个计划，${what}要一起放进去吗？`, confirmText: '一起放入', cancelText: what.includes('和') ? '都不放' : `不放${what}` })
