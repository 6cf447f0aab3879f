/** Whom a word speaks of. Relatives are told apart by name; of the groups only the number is known. */
export type Group = 'me' | 'mate' | 'elder' | 'relative' | 'child' | 'elders' | 'children' | 'adults' | 'friends' | 'party'

/** One person a line, by all the names that he goes by. Of a pair, the first word tells both. */
const relatives: [Group, string][] = [
  ['mate', `
    老公 老婆 我家那位 那口子 另一半 枕边人 媳妇 爱人 太太 丈夫 妻子 夫人 老头子 老太婆 老伴 对象 男朋友 女朋友 男盆友 女盆友 男友 女友 男票 女票 未婚夫 未婚妻 孩子爸 孩子妈 孩子他爸 孩子他妈 孩他爸 孩他妈 娃他爸 娃他妈 娃爸 娃妈 他们妈妈 他们爸爸 boyfriend girlfriend husband wife partner bf gf 情侣 夫妻 夫妇 两口子 俩口子 小两口 老两口 小夫妻 老夫妻 二人世界 蜜月 求婚 表白 约会 约出去 约出来 相亲 crush 领证 领了证 纪念日 周年 新婚 结婚旅行 旅行结婚 couple honeymoon`],
  ['elder', `
    妈 妈妈 老妈 母亲 老娘 娘 妈咪 mum mom mother
    爸 爸爸 老爸 父亲 老爹 爹 老爷子 dad father
    妈+爸 爸妈 父母 爹妈 爹娘 双亲 爸爸妈妈 妈妈爸爸 parents
    爷爷 grandpa
    奶奶 grandma
    外婆 姥姥
    外公 姥爷
    婆婆 家婆
    公公 家公
    婆婆+公公 公婆
    岳母 丈母娘
    岳父 老丈人 丈人
    岳母+岳父 岳父母 岳父岳母`],
  ['relative', `
    哥 哥哥 大哥 二哥 表哥 堂哥 brother
    姐 姐姐 大姐 二姐 表姐 堂姐 sister
    弟 弟弟 表弟 堂弟
    妹 妹妹 表妹 堂妹
    嫂子 嫂嫂 表嫂 堂嫂
    姐夫
    妹夫
    弟妹 弟媳
    儿媳 儿媳妇
    女婿
    姨 小姨 大姨 二姨 姨妈
    姑 姑姑 姑妈 大姑 小姑
    舅 舅舅
    舅妈
    叔 叔叔
    伯伯 大伯
    闺蜜 bestie
    室友 舍友 roommate
    发小 死党 基友
    同桌`],
  ['child', `
    儿子 大儿子 son
    小儿子
    女儿 闺女 囡囡 小囡 丫头 daughter
    孙子
    孙女
    外孙
    外孙女
    侄子
    侄女
    外甥
    外甥女
    大宝 老大
    二宝 小宝 老二
    大宝+二宝 双胞胎 龙凤胎 twins`],
]

const groups: [Group, string][] = [
  ['elders', '老人 老人家 长辈 二老 seniors'],
  ['children', '孩子 小孩 小孩子 娃 娃娃 宝宝 宝贝 小朋友 神兽 熊孩子 皮猴子 崽 婴儿 小学生 细路 kids kid children child baby babies toddler toddlers'],
  ['adults', '大人 成人 成年人 中年 中年人 adults adult grown-ups'],
  ['friends', '女生 男生 女孩 男孩 姑娘 小伙 小伙子 妹子 朋友 工作人员 成员 同学 同事 哥们儿 学长 学姐 学弟 学妹 师弟 师妹 师兄 师姐 老师 老板 领导 客户 老乡 亲戚 邻居 战友 学生 员工 队员 伙伴 同伴 驴友 网友 搭子 兄弟 姐妹 哥们 friends friend colleagues colleague coworkers coworker buddies buddy mates classmates classmate students student'],
  ['party', '人 口 口人 女人 男人 女的 男的 大学生 中学生 初中生 高中生 社恐 社畜 打工人 吃货 胖子 懒人 大妈 大爷 大叔 阿姨 老头 老太太 people persons person pax ppl us girls guys women men'],
]

/** A number behind these tells how many they are: 我们四个, 姐妹仨. */
export const leads = '我们 现在 如今 咱们 咱 俺们 我 他们 她们 他 她 一共 总共 共 一行 剩 剩下 就 宿舍 寝室 全家 一家 家 母女 母子 父子 父女 爷孙 祖孙 爷 娘 姐弟 兄妹 婆媳 夫妻 哥 姐 闺蜜 人数 几个人 几口人 几位 people party\\sof family\\sof'

/** How words for people end, also those that no list has: 三个大老爷们, 四个单身狗. */
export const endings = '(?:[们汉狗友生员妹姐哥弟叔伯婶婆娘党族师迷女男货徒兵练佬仔畜姆长]|[汉妹小胖瘦嫂婶伙疯骗呆]子)'

/** They hold a word for people and speak of something else. */
export const strangers = '甲方爸爸 金主爸爸 当地人 本地人 别人 外人 路人 双人床 双人房 双人间 单人床 单人房 单人间 前男友 前女友 前任 前夫 前妻 朋友圈 妈祖 妈阁 妈呀 妈耶 他妈的 人均 人生 人文 人民 人气 人少 人多 人山人海 人挤人 人类 人员 学生党 学生证 学生票 师傅 外婆家 奶奶庙 周年庆 全是情侣 情侣太多 都是情侣 情侣酒店 海口 户口 路口 口味 口水 胃口 门口 进口 出口 人口 一口气 女人街 喀纳斯 老大远'

/** Two people in one word. */
export const twos = '母女 母子 父子 父女 爷孙 祖孙 婆媳 姐弟 兄妹'

/** Every word for people: its group, and who it is where that is told apart. */
export const known = new Map<string, { group: Group, who: string[] }>()
for (const [group, lines] of relatives) {
  for (const line of lines.trim().split('\n')) {
    const [first, ...more] = line.trim().split(' ')
    const who = first!.split('+')
    for (const name of who.length > 1 ? more : [first!, ...more])
      known.set(name, { group, who })
  }
}
for (const [group, names] of groups) {
  for (const name of names.split(' '))
    known.set(name, { group, who: [] })
}
