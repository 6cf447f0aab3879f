export { hideLoading, loading, toast } from './notices'
export { actionSheet, alert, cancelQuestion, confirm } from './questions'
export type { ConfirmOptions } from './questions'
