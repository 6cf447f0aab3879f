/** Plans name their cities without 市. */
export const searchName = (city: string) => city.replace(/市$/, '')
