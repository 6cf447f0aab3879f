/** The categories of expenses that everybody has, each with its icon. */
export const systemCategories = {
  美食: 'vuesax-linear-reserve',
  饮品: 'vuesax-linear-coffee',
  交通: 'vuesax-linear-car',
  住宿: 'vuesax-linear-bed',
  门票: 'vuesax-linear-ticket',
  地点: 'vuesax-linear-location',
  购物: 'vuesax-linear-shopping-bag',
  礼物: 'vuesax-linear-gift',
  娱乐: 'vuesax-linear-game',
  加油: 'vuesax-linear-gas-station',
  医药: 'vuesax-linear-hospital',
  其他: 'vuesax-linear-emoji-happy',
}

/** The same as a list of records. */
export const commonCategories = Object.entries(systemCategories).map(([name, icon_code]) => ({ name, icon_code }))
