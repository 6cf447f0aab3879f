import { latePart } from '../files/part'

// Their wheels are heavy, so they come after the page that has them.
export const DateSheet = latePart(() => import('./DateSheet.vue'))
export const PickerSheet = latePart(() => import('./PickerSheet.vue'))
