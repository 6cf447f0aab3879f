import { isMobile } from '@contract/mobile'

/** Whether what was typed can be sent. */
export const test = {
  mobile: isMobile,
  digits: (value: string) => /^\d+$/.test(value),
  empty: (value: unknown) => value === undefined || value === null || value === '',
}
