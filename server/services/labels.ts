/** What a place can be; 景点 is what a new one starts as. */
export const placeLabels = [
  { name: '景点', icon: 'vuesax-linear-location' },
  { name: '美食', icon: 'vuesax-linear-reserve' },
  { name: '住宿', icon: 'vuesax-linear-building' },
  { name: '购物', icon: 'vuesax-linear-shop' },
  { name: '公园', icon: 'vuesax-linear-tree' },
  { name: '博物馆', icon: 'vuesax-linear-bank' },
  { name: '寺庙', icon: 'vuesax-linear-home' },
  { name: '古镇', icon: 'vuesax-linear-house' },
  { name: '街区', icon: 'vuesax-linear-buildings' },
  { name: '海滩', icon: 'vuesax-linear-sun' },
  { name: '乐园', icon: 'vuesax-linear-happyemoji' },
  { name: '观景', icon: 'vuesax-linear-eye' },
  { name: '车站', icon: 'vuesax-linear-bus' },
  { name: '机场', icon: 'vuesax-linear-airplane' },
]

/** Where one only arrives and leaves: nothing to see. */
export const stationLabels = ['车站', '机场']

/** Ways of travelling; one with a code can be reckoned by the route service. */
export const trafficLabels = [
  { name: '步行', icon: 'vuesax-linear-routing', code: 'walking' },
  { name: '骑行', icon: 'vuesax-linear-wind', code: 'bicycling' },
  { name: '驾车', icon: 'vuesax-linear-car', code: 'driving' },
  { name: '公交', icon: 'vuesax-linear-bus', code: 'bus' },
  { name: '地铁', icon: 'vuesax-linear-driving', code: 'subway' },
  { name: '高铁', icon: 'vuesax-linear-driver', code: 'train' },
  { name: '飞机', icon: 'vuesax-linear-airplane' },
  { name: '轮船', icon: 'vuesax-linear-ship' },
]
