/** What a store can be. Its type decides where a city's page lists it; whatever is neither a bed nor a service is food. */
export const storeTypes = [
  { id: 1, name: '餐馆' },
  { id: 2, name: '小吃店' },
  { id: 3, name: '美食街' },
  { id: 4, name: '伴手礼' },
  { id: 5, name: '酒店' },
  { id: 6, name: '游客中心' },
]

export const bedTypes = ['酒店']
export const serviceTypes = ['游客中心']
