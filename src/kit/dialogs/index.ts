export { hideLoading, loading, toast } from './notices'
export { actionSheet, alert, choose, confirm, decide } from './questions'
export type { ConfirmOptions } from './questions'
