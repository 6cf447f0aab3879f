/** What was said, in minutes before the first start; a plan is named by its title. */
type Said = [who: 0 | 1, minutes: number, words: string | { plan: string }]

/** Talks of two: each ready account has some, and the last `waiting` messages are unread. */
export const chats: { between: [string, string], waiting: number, said: Said[] }[] = [
  {
    between: ['大熊的周末', '林小满'],
    waiting: 2,
    said: [
      [0, 2990, '上次你画的断桥那张，能发我当壁纸吗？'],
      [1, 2950, '拿去，原图更大，回家发你'],
      [0, 2948, '同事都问是谁画的'],
      [0, 130, '这个周末杭州天气好像不错'],
      [1, 118, { plan: '西湖边的三个早晨' }],
      [1, 117, '照着这个走，早上人少'],
      [0, 26, '太好了，周六早上七点断桥见？'],
      [0, 25, '我带早饭'],
    ],
  },
  {
    between: ['苏一页', '林小满'],
    waiting: 1,
    said: [
      [1, 1560, '南京博物院要提前几天预约？'],
      [0, 1521, '周末的话提前三天，早上八点放票'],
      [1, 1519, '记下了，谢谢苏老师'],
      [0, 204, '到了先看历史馆，人最少'],
    ],
  },
  {
    between: ['陈野', '林小满'],
    waiting: 0,
    said: [
      [1, 5200, '山上晚上冷不冷？'],
      [0, 5170, '带件羽绒，头灯也别忘'],
      [1, 5168, '好的！'],
    ],
  },
  {
    between: ['阿橘爱吃辣', '大熊的周末'],
    waiting: 1,
    said: [
      [1, 900, '上海哪家小笼包值得排队？'],
      [0, 870, '工作日去，不用排。我发你一份清单'],
    ],
  },
  {
    between: ['老周在路上', '苏一页'],
    waiting: 2,
    said: [
      [1, 700, '周叔，自驾到西安要几天合适？'],
      [0, 655, '慢慢开，三天。服务区都能歇'],
      [0, 654, '路上有事随时叫我'],
    ],
  },
]

/** What the travellers of a plan say to each other between their expenses and diary posts. */
export const planWords = ['行程我更新了，大家看看', '收到，车票已经买好', '记得带充电宝', '今天辛苦啦，明早八点大堂见']
