/** Whether what was typed can be sent. */
export const test = {
  mobile: (value: string) => /^1[3-9]\d{9}$/.test(value),
  digits: (value: string) => /^\d+$/.test(value),
  empty: (value: unknown) => value === undefined || value === null || value === '',
}
