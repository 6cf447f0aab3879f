export { hideLoading, loading, toast } from './notices'
export { actionSheet, alert, confirm } from './questions'
export type { ConfirmOptions } from './questions'
