export { hideLoading, loading, toast } from './notices'
export { actionSheet, alert, choose, confirm } from './questions'
export type { ConfirmOptions } from './questions'
