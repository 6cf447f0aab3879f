/**
 * Holds the invented people as plain data and derives from them the numbers of the ready accounts.
 * People point to one another by nickname in `follows`, and the journals name their travellers in
 * the same way, so a nickname works as a key that has to stay unique. A person who gets a `mobile`
 * here appears in `readyMobiles` without any further change.
 */
interface Person {
  /**
   * Renaming someone means changing each `follows` list that has the old name and the journals
   * too. The compiler doesn't notice a name that was forgotten.
   */
  nickname: string
  bio: string
  /** From this city. */
  city: string
  /** 1 man, 0 woman. */
  gender: 0 | 1
  /** Which of the drawn faces is theirs. */
  face: number
  /** Days since they joined. */
  since: number
  /**
   * Set by hand and not computed from `since`: 540 days go with 2510 here, but 590 days with 2380.
   */
  exp: number
  /** Ready to sign in with the password of the settings. */
  mobile?: string
  /**
   * Nicknames of others in `people`, in one direction only: 苏一页 follows 陈野, whose own list doesn't
   * have her. Someone may also be followed by nobody, as 雪球滚滚 is.
   */
  follows: string[]
}

/** Those with a mobile number are the ready accounts. */
export const people: Person[] = [
  { nickname: '林小满', bio: '画插画的，走到哪儿画到哪儿。行李里永远有一盒水彩。', city: '杭州', gender: 0, face: 2, since: 812, exp: 4260, mobile: '13800000001', follows: ['木木不赶路', '陈野', '苏一页', '阿橘爱吃辣', '何老师带娃', 'Momo去看海', '石头上山'] },
  { nickname: '大熊的周末', bio: '周五下班高铁见，周一早上准时打卡。', city: '上海', gender: 1, face: 12, since: 590, exp: 2380, mobile: '13800000002', follows: ['林小满', '阿橘爱吃辣', '豆浆不加糖', '小岛日历', '秦川'] },
  { nickname: '苏一页', bio: '历史系毕业，博物馆里能待一整天。出门前先读一本书。', city: '南京', gender: 0, face: 9, since: 701, exp: 3150, mobile: '13800000003', follows: ['林小满', '秦川', '老周在路上', '陈野'] },
  { nickname: '木木不赶路', bio: '一天最多两个地方，剩下的时间用来发呆。', city: '大理', gender: 0, face: 32, since: 655, exp: 2890, follows: ['林小满', '石头上山', 'Momo去看海', '陈野'] },
  { nickname: '阿橘爱吃辣', bio: '长沙人，体重是旅行的纪念品。', city: '长沙', gender: 0, face: 39, since: 488, exp: 2040, follows: ['林小满', '大熊的周末', '豆浆不加糖', '小岛日历'] },
  { nickname: '陈野', bio: '拍风光的。凌晨四点的闹钟比谁都准。', city: '成都', gender: 1, face: 6, since: 930, exp: 5120, follows: ['石头上山', '木木不赶路', '林小满', '老周在路上'] },
  { nickname: '何老师带娃', bio: '两个男孩的妈，小学语文老师。攻略写得细，是因为踩过的坑深。', city: '北京', gender: 0, face: 29, since: 540, exp: 2510, follows: ['苏一页', '林小满', 'Momo去看海'] },
  { nickname: '秦川', bio: '西安土著，专治“到了西安不知道往哪走”。', city: '西安', gender: 1, face: 1, since: 610, exp: 2760, follows: ['苏一页', '老周在路上', '大熊的周末'] },
  { nickname: 'Momo去看海', bio: '住在内陆，所以假期都给了海。', city: '太原', gender: 0, face: 28, since: 402, exp: 1680, follows: ['林小满', '木木不赶路', '小岛日历', '何老师带娃'] },
  { nickname: '石头上山', bio: '膝盖还行，能爬就爬。下山请你喝汽水。', city: '贵阳', gender: 1, face: 23, since: 467, exp: 1930, follows: ['陈野', '木木不赶路', '老周在路上'] },
  { nickname: '老周在路上', bio: '退休地理老师，一辆旧车，一张地图，老伴坐副驾。', city: '济南', gender: 1, face: 59, since: 886, exp: 4480, follows: ['陈野', '秦川', '苏一页', '石头上山'] },
  { nickname: '豆浆不加糖', bio: '大三，穷游选手。省下来的钱都吃掉了。', city: '武汉', gender: 1, face: 18, since: 233, exp: 860, follows: ['大熊的周末', '阿橘爱吃辣', '林小满', '秦川', '陈野'] },
  { nickname: '小岛日历', bio: '在香港念过书，闭着眼也能换乘。', city: '深圳', gender: 0, face: 30, since: 365, exp: 1420, follows: ['Momo去看海', '大熊的周末', '阿橘爱吃辣'] },
  { nickname: '雪球滚滚', bio: '哈尔滨人。零下二十度也要吃冰棍。', city: '哈尔滨', gender: 0, face: 46, since: 318, exp: 1190, follows: ['何老师带娃', '豆浆不加糖', '林小满'] },
  { nickname: '晚风寄信', bio: '每到一个地方寄一张明信片给自己。', city: '苏州', gender: 0, face: 13, since: 150, exp: 420, follows: ['林小满', '木木不赶路', '苏一页'] },
  { nickname: '骑车的阿凯', bio: '环洱海三次，环青海湖一次，下一站环岛。', city: '昆明', gender: 1, face: 55, since: 276, exp: 770, follows: ['木木不赶路', '石头上山', '陈野', '林小满'] },
  { nickname: '橙子汽水', bio: '收集各地的冰箱贴，冰箱快贴满了。', city: '广州', gender: 0, face: 42, since: 121, exp: 310, follows: ['阿橘爱吃辣', 'Momo去看海', '林小满'] },
  { nickname: '周末不加班', bio: '程序员，正在学习不带电脑出门。', city: '杭州', gender: 1, face: 26, since: 98, exp: 260, follows: ['大熊的周末', '林小满', '豆浆不加糖'] },
  { nickname: '海边的卡车', bio: '跑长途的，见过很多地方的清晨五点。', city: '青岛', gender: 1, face: 15, since: 204, exp: 530, follows: ['老周在路上', '陈野', 'Momo去看海'] },
  { nickname: '芝麻糊糊', bio: '带着外婆去旅行，走得慢，看得多。', city: '绍兴', gender: 0, face: 19, since: 187, exp: 610, follows: ['何老师带娃', '林小满', '木木不赶路', '苏一页'] },
]

/**
 * Someone without a number yields an empty array, which `flatMap` flattens away, so the result is
 * a plain list of strings without gaps. Of the twenty people three have a number, and they come
 * out in the order of the list above.
 */
export const readyMobiles = people.flatMap(({ mobile }) => mobile ?? [])
