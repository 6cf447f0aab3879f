/*
 * Runs notes in the many shapes that people give them through the reader and compares the days
 * that come out. The long table uses readNote alone, and told turns its days into one line each,
 * so that places, hours, prices and leftover words compare as plain strings. Further down
 * readWithMap also looks places up, noteToProposal makes a trip of a note, and readPicture gives
 * the lines of a photo, which are then read like any other note. The search that one test replaces
 * belongs to the shared services object and has to be put back for the tests after it.
 */
import { Buffer } from 'node:buffer'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { describe, expect, it, vi } from 'vitest'
import { pictures } from '../../pictures/urls'
import { services } from '../../services'
import { sights } from '../../services/gazetteer/tables'
import { LONG } from './digest'
import { readNote } from './index'
import { readWithMap } from './lookUp'
import { readPicture } from './readPicture'
import { noteToProposal } from './toProposal'

/** The days of a note, each in a line. */
function told(text: string, { days } = readNote(text)) {
  // A note that was read already can be handed over as the second argument; by default the text is
  // read here. A day with nothing in it gives an empty line and isn't dropped, so the days keep
  // their numbers: where D1-3 has stops for two days, the third stays empty and 丽江古城 is still the
  // fourth.
  return days.map(day => day.map((entry) => {
    if (entry.kind === 'place')
      return `${entry.sight.name}${entry.time === undefined ? '' : `@${entry.time / 60}`}${entry.price === undefined ? '' : `¥${entry.price}`}${entry.note ? `（${entry.note}）` : ''}`
    // A dish shows its name only; the prices of dishes have a table of their own below. What is
    // neither place nor dish stands in curly quotes, which keeps it apart from the names.
    return entry.kind === 'dish' ? entry.dish.name : `“${entry.text}”`
  }).join(' '))
}

/**
 * The headline and the hashtags come back in no day. On the second day 8:00 and 50元 stand in the
 * line of 日光岩 and must go to it, not to 鼓浪屿 in the line above.
 */
const shared = `厦门三天两夜攻略🌊
Day1：南普陀寺➡️厦门大学➡️沙坡尾
🍜中午吃沙茶面25r
🏠住在中山路附近，走路5分钟
Day2 鼓浪屿一日游
8:00坐船上岛，日光岩门票50元，一定要早点去
D3 植物园 → 胡里山炮台
⚠️记得防晒
#厦门旅游 #攻略`

it.each([
  ['a shared note', shared, [
    '南普陀寺 厦门大学思明校区 沙坡尾 沙茶面 “中午吃沙茶面25r” “🏠住在中山路附近，走路5分钟”',
    '鼓浪屿（一日游） 日光岩@8¥50（8:00坐船上岛，门票50元，一定要早点去）',
    '厦门园林植物园 胡里山炮台（⚠记得防晒）',
  ]],
  ['a memo in one go', '周六上午9点半去西湖。中午吃东坡肉，下午2点灵隐寺，要提前预约', ['“周六” 西湖@9.5（上午9点半） 东坡肉 灵隐寺@14（下午2点，要提前预约）']],
  ['times before their places', '杭州 上午9:00 断桥残雪，10:30 灵隐寺', ['断桥残雪@9（杭州 上午9:00） 灵隐寺@10.5（10:30）']],
  ['a day that speaks of today', 'Day1 杭州\n西湖\n灵隐寺\n今天天气很好', ['“杭州” 西湖 灵隐寺（今天天气很好）']],
  ['names that several cities have', '乌鲁木齐一天\n第一天 人民公园 大巴扎', ['人民公园 新疆国际大巴扎']],
  ['letters apart and one of them wrong', '泉 州 两 天\n第 一 天 通 淮 关 兵 庙 西 街\n第 二 天 蟳 埔 村', ['通淮关岳庙 西街', '蟳埔村']],
  ['days told in one breath', '西安真好逛😭第一天回民街，晚上登城墙。第二天兵马俑，最后一天去大雁塔', ['“西安真好逛😭” 回民街 西安城墙永宁门（晚上登城墙）', '秦始皇帝陵博物院（兵马俑）', '大雁塔']],
  ['names as short as people say them', '北京两天\n第一天 天坛 景山 北海\n第二天 慕田峪', ['天坛公园 景山公园 北海公园', '慕田峪长城']],
  ['dates', '10月3日 外滩\n10月4日 豫园', ['“10月3日” 外滩', '“10月4日” 豫园']],
  ['a first day without a heading', '坐了一夜火车到西安，先去回民街，傍晚上城墙。次日兵马俑，讲解120', ['回民街（坐了一夜火车到西安） 西安城墙永宁门（傍晚上城墙）', '秦始皇帝陵博物院（兵马俑）（讲解120）']],
  ['stops that no table has', '重庆一天\n第一天 解放碑→八一好吃街→洪崖洞', ['解放碑 “八一好吃街” 洪崖洞']],
  ['a photo', '武 汉 两 天\n第 一 夭 黄 鹤 楼 （ 7O 元 ）\nDay2 湖 北 省 博 物 倌', ['黄鹤楼¥70（（70元））', '湖北省博物馆']],
  ['a photo\'s lines, joined', '杭州两日游, 第 1 天西湖灵隐寺, 第 2 天龙井村六和塔', ['“杭州两日游” 西湖 灵隐寺', '龙井村 六和塔']],
  ['names that only the city makes clear', '福州两天\nD1 西湖划船\nD2 森林公园，省博', ['福州西湖公园（划船）', '福州国家森林公园 福建博物院']],
  ['numbered lines, as many as the days', '重庆两天\n1️⃣洪崖洞（只看夜景，不用进去）、解放碑\n2️⃣磁器口', ['洪崖洞（（只看夜景，不用进去）） 解放碑', '磁器口古镇']],
  ['the one that was chosen, after a night in a hotel', '三亚\nD1 三亚站→酒店→椰梦长廊\nD2 南山或天涯海角（只选南山）', ['三亚站 “酒店” 椰梦长廊', '南山文化旅游区（或天涯海角（只选南山））']],
  ['days told together', '前两天在大理，古城和喜洲慢慢逛；后两天丽江，玉龙雪山和束河', ['大理古城', '喜洲古镇（慢慢逛）', '玉龙雪山', '束河古镇']],
  ['a day of which nothing is told', '贵阳\nD1：飞机晚点，睡了\nD2：甲秀楼', ['“飞机晚点，睡了”', '甲秀楼']],
  ['who looks back at the end', '南京\n周六 明孝陵\n周日 牛首山 98\n牛首山震撼，明孝陵秋天最美', ['“周六” 明孝陵', '“周日” 牛首山文化旅游区（98\n震撼，明孝陵秋天最美）']],
  ['yesterday, told after today', '今天逛了乌鲁木齐的大巴扎。昨天刚落地，去红山公园看日落', ['“昨天” 红山公园（刚落地，看日落）', '“今天” 新疆国际大巴扎（逛了乌鲁木齐的大巴扎）']],
  ['a choice, told after what there was to choose from', '苏州纠结了好久，网师园、留园都有人推荐。最后就去了留园', ['留园（苏州纠结了好久，网师园、留园都有人推荐\n最后就去了留园）']],
  ['an arrival without a stop', '刚到拉萨先歇着。第二天大昭寺', ['“刚到拉萨先歇着。”', '大昭寺']],
  ['short names with a wrong letter', '苏州两天\nDay❶ 虎邱\nDay❷ 留圆', ['虎丘山风景名胜区', '留园']],
  ['commas of an English keyboard, and a day told after its place', '厦门三天\n第一天去沙坡尾,吃了沙茶面。鼓浪屿是第二天去的,第3天植物园', ['沙坡尾 沙茶面', '鼓浪屿', '厦门园林植物园']],
  ['a day among several that are told together', 'D1-3 大理古城、喜洲\nD2 洱海骑车\nD4 丽江古城', ['大理古城 喜洲古镇', '洱海生态廊道磻溪段（骑车）', '', '丽江古城（大研古城）']],
  ['a copied chat with the hour of each line', '【04-10 19:30】到宽窄巷子了\n【04-11 08:00】熊猫基地\n【04-12 10:00】都江堰', ['“04-10” 宽窄巷子@19.5（19:30）', '“04-11” 成都大熊猫繁育研究基地@8（08:00）', '“04-12” 都江堰景区@10（10:00）']],
  ['dates in two digits', '05-01 西湖\n05-02 灵隐寺\n05-03 西溪湿地', ['“05-01” 西湖', '“05-02” 灵隐寺', '“05-03” 西溪国家湿地公园']],
  ['dates in brackets behind their days', '第一天（1.18 周一）：天坛\n第二天（1.19 周二 市区）：颐和园', ['“1.18 周一” 天坛公园', '“1.19 周二” 颐和园（市区）']],
  ['days with their dates, first in short and then in full', 'Day1 5.1 周六 西湖\nDay2 5.2 周日 灵隐寺\nDay1 5.1 周六\n晚上断桥\nDay2 5.2 周日\n晚上宋城', ['“5.1 周六” 西湖 断桥残雪（晚上）', '“5.2 周日” 灵隐寺 杭州宋城（晚上）']],
  ['the evening before, with its date', 'D0（2.5 除夕）到杭州\nD1（大年初一 2.6）西湖\nD2 2.7 灵隐寺', ['“2.5 除夕” “到杭州”', '“大年初一 2.6” 西湖', '“2.7” 灵隐寺']],
  ['places of the day before one goes home', 'DAY 4 | 玉龙雪山\nDAY 5 | 丽江\n束河古镇 黑龙潭\nDAY 6 | 回家', ['玉龙雪山', '“丽江” 束河古镇 黑龙潭公园', '“回家”']],
  ['a ticket for a day', '1.2 中央大街\n1.3 亚布力滑雪 一日票400\n1.4 太阳岛', ['“1.2” 中央大街', '“1.3” 亚布力滑雪旅游度假区（滑雪 一日票400）', '“1.4” 太阳岛风景区']],
  ['the hour of a meal', '厦门\n9:00 南普陀寺\n12:30 吃沙茶面', ['“厦门” 南普陀寺@9（9:00） 沙茶面 “12:30 吃沙茶面”']],
  ['hours and prices between dashes', '8:00断桥—14:00雷峰塔40元—16:00灵隐寺75元', ['断桥残雪@8（8:00） 雷峰塔@14¥40（14:00，40元） 灵隐寺@16¥75（16:00，75元）']],
  ['a train from one hour to another', '杭州\nG308 07:25北京西-15:00杭州东，二等座778元\n西湖', ['“杭州\nG308 07:25北京西-15:00杭州东，二等座778元” 西湖']],
  ['prices right behind their places', '故宫60天坛15颐和园30', ['故宫博物院（60） 天坛公园（15） 颐和园（30）']],
  ['numbered days that end with a dish', '厦门两天\n一、鼓浪屿 沙茶面\n二、南普陀寺', ['鼓浪屿 沙茶面', '南普陀寺']],
  ['prices that are added up', '2号 法喜寺，45+30+10，龙井村喝茶88\n3号 宋城', ['“2号” 法喜寺（45+30+10） 龙井村（喝茶88）', '“3号” 杭州宋城']],
  ['a headline with the dates and places of the trip', '5.1-5.2 杭州西湖2人\n5.1【周六】河坊街\n5.2【周日】灵隐寺', ['“5.1-5.2\n杭州西湖2人” “5.1【周六】” 清河坊历史街区', '“5.2【周日】” 灵隐寺']],
  ['a list to the end', '1.故宫\n2.天坛\n3.颐和园', ['故宫博物院 天坛公园 颐和园']],
  ['a place above one that was left out', 'D1 武侯祠\n锦里没去成\nD2 杜甫草堂', ['武侯祠博物馆 “锦里没去成”', '杜甫草堂博物馆']],
  ['a headline from one date to another', '10月2日～10月3日 山东\n周六（10/2）趵突泉\n周日（10/3）栈桥', ['“10月2日～10月3日\n山东” “周六 10/2” 趵突泉', '“周日 10/3” 栈桥']],
  ['a headline that tells how long one stays', '福州平潭2日，人均500\n第一天 三坊七巷\n第二天 北港村', ['“福州平潭2日，人均500” 三坊七巷', '北港村']],
  ['hours before their places, with plus signs, dashes and blanks', '成都\n锦里+11:30 武侯祠50元\n青羊宫10元-14:00人民公园\n文殊院 16:00-17:30 春熙路', ['“成都” 锦里古街 武侯祠博物馆@11.5¥50（11:30，50元） 青羊宫¥10（10元） 人民公园@14（14:00） 文殊院 春熙路@16（16:00-17:30）']],
  ['the hour at which one is there, and not those of a train', '8:00集合，10:00到都江堰，18:30高铁回家', ['都江堰景区@10（8:00集合，10:00，18:30高铁回家）']],
  ['hours of the afternoon that aren\'t told as such, and those of a morning after an evening', '成都\nD1 下午2点到酒店，3点去宽窄巷子\n5点 人民公园\n晚上住锦里旁边\n9点熊猫基地\nD2 凌晨5点去文殊院', ['宽窄巷子@15（下午2点到酒店，3点） 人民公园@17（5点） 锦里古街（晚上住锦里旁边） 成都大熊猫繁育研究基地@9（9点）', '文殊院@5（凌晨5点）']],
  ['hours with a blank, as photos have them', '厦门\n9 点鼓浪屿\n下午 3 点南普陀寺 5 元', ['“厦门” 鼓浪屿@9（9 点） 南普陀寺@15¥5（下午 3 点，5 元）']],
  ['what was paid elsewhere', '长沙\n岳麓山，中午吃费大厨人均80\n橘子洲，打车回酒店25元\n太平老街门票5元，晚上住民宿300元\n火宫殿，这次一共花了900元', ['“长沙” 岳麓山（中午吃费大厨人均80） 橘子洲（打车回酒店25元） 太平老街¥5（门票5元，晚上住民宿300元） 火宫殿坡子街总店（这次一共花了900元）']],
  ['prices that could be dates, and dashes behind them', '北京\n故宫 30 天坛 15\n景山2元-雍和宫25—什刹海', ['“北京” 故宫博物院（30） 天坛公园（15） 景山公园¥2（2元） 雍和宫（25） 什刹海']],
  ['dates with an hour behind them', '5.1：9:00 圆明园\n5.2：8点熊猫基地\nDay 3 日光岩', ['“5.1” 圆明园遗址公园@9（9:00）', '“5.2” 成都大熊猫繁育研究基地@8（8点）', '日光岩']],
  ['prices at the end', '大理\nD1 大理古城 30\nD2\n崇圣寺三塔 75', ['大理古城（30）', '崇圣寺三塔（75）']],
  ['dates from one to another', '6.1-6.2 洛阳 龙门石窟、关林\n6.3-6.4 西安 碑林、大雁塔', ['“6.1-6.2” 龙门石窟', '关林', '“6.3-6.4” 西安碑林博物馆', '大雁塔']],
  ['lines, as many as the days', '拉萨三天\n哲蚌寺→色拉寺\n大昭寺→小昭寺\n布达拉宫', ['哲蚌寺 色拉寺', '大昭寺 小昭寺', '布达拉宫']],
  ['one day after the other, without numbers', '厦门，一天鼓浪屿，一天植物园', ['“厦门” 鼓浪屿', '厦门园林植物园']],
  ['what was done as no place that is known for it', '桂林两天\nD1 世外桃源，坐船，假桃花\nD2 象鼻山', ['“世外桃源，坐船，假桃花”', '象鼻山']],
  ['stays with their places in brackets', '昆明1天（滇池、翠湖）→大理2天（古城，环洱海）', ['“昆明1天” 滇池海埂大坝 翠湖公园', '“大理2天” 大理古城', '洱海生态廊道磻溪段']],
  ['days behind their places', '锦里（第二天）\n武侯祠（D1上午）\n都江堰——第三天', ['武侯祠博物馆（上午）', '锦里古街', '都江堰景区']],
  ['a spreadsheet with dates and times', '2027/5/1\t9:00\t故宫\n2027/5/1\t14:00\t天坛\n2027-05-02\t9:00\t颐和园', ['“5月1日” 故宫博物院@9（9:00） 天坛公园@14（14:00）', '“5月2日” 颐和园@9（9:00）']],
  ['a table with its days in a later column', '地点,第几天,备注\n莫高窟,1,要抢票\n玉门关,2,日落', ['莫高窟（要抢票）', '玉门关（日落）']],
  ['what was said wrongly', '大同\n第一天云冈，第二天悬空寺。哦不对，云冈是第三天，第一天是华严寺', ['“云冈” 华严寺', '悬空寺', '云冈石窟']],
  ['a list, as many days as it says', '洛阳两天：龙门石窟、白马寺、关林', ['龙门石窟 白马寺', '关林']],
  ['days behind several places', '西安：兵马俑华清宫一天，大雁塔碑林一天', ['“西安：” 秦始皇帝陵博物院（兵马俑） 华清宫', '大雁塔 西安碑林博物馆']],
  ['traditional letters, and leaves them', '北京兩天\n第一天頤和園劃船\n第二天天壇', ['颐和园（劃船）', '天坛公园']],
  ['a day without a stop between others', '西宁\n周三水井巷，周四开会，周五塔尔寺', ['“周三” 水井巷', '“周四” “开会”', '“周五” 塔尔寺']],
  ['what the first day is about, from the line before', '奶奶想看天安门。第一天就只做这一件事。第二天颐和园', ['天安门广场（奶奶想看天安门\n就只做这一件事。）', '颐和园']],
  ['the next stop, back in town', '大同\n上午云冈，下午回城华严寺', ['“大同” 云冈石窟（上午） 华严寺（下午回城华严寺）']],
  ['whole brackets', '西湖（周末别去！人山人海）、灵隐寺', ['西湖（（周末别去！人山人海）） 灵隐寺']],
  ['what goes for the whole trip', '成都两天\nD1 锦里\nD2 都江堰\n总结：锦里一般', ['锦里古街', '都江堰景区 “总结：锦里一般”']],
  ['days that a doubt would leave empty', '海南\nD1 海口骑楼老街\nD2 椰梦长廊躺倒不动', ['骑楼老街', '椰梦长廊（躺倒不动）']],
  ['a visit at which something was given up', '丽江\n5/4 束河喝茶，骑马就算了\n5/5 木府', ['“5/4” 束河古镇（喝茶，骑马就算了）', '“5/5” 木府']],
  ['signs before and behind places', '✅塔尔寺\n❌莫家街\n刘公岛✅ 成山头❌', ['塔尔寺 “❌莫家街” 刘公岛风景区（成山头❌）']],
  ['a warning in brackets, and a list of them', '常州\n恐龙园、淹城（别去！！又贵又旧！）\n别去：\n东方盐湖城\n红梅公园', ['“常州” 中华恐龙园 “淹城（别去！！又贵又旧！）\n别去：” “东方盐湖城” “红梅公园”']],
  ['lists whose headings have no colon', '西安\n踩雷的地方\n回民街、永兴坊\n✅必去\n城墙、碑林', ['“西安\n踩雷的地方” “回民街、永兴坊\n✅必去” 西安城墙永宁门 西安碑林博物馆']],
  ['provinces that say where one is', '北京人去串亲戚，黑龙江，兆麟公园。福建，胡里山炮台', ['兆麟公园（北京人去串亲戚，黑龙江） 胡里山炮台（福建）']],
  ['a route, and then what was seen in each town', '福州1天→泉州1天（福州看三坊七巷；泉州看开元寺）', ['“福州1天” 三坊七巷（福州看三坊七巷）', '“泉州1天” 泉州开元寺（泉州看开元寺）']],
  ['towns that each begin with a first day', '成都2天+重庆2天\n成都\nD1 锦里\nD2 都江堰\n重庆\nD1 洪崖洞\nD2 磁器口', ['“成都2天\n成都” 锦里古街', '都江堰景区', '“重庆2天\n重庆” 洪崖洞', '磁器口古镇']],
  ['a bill after the trip', 'D1 锦里\nD2 都江堰，晚上回\n记账\n锦里 86\n都江堰 80', ['锦里古街', '都江堰景区（晚上回） “记账\n锦里 86\n都江堰 80”']],
  ['a place, its day and its hour, in columns', '冰雪大世界  第2天  下午4点进\n中央大街  第1天', ['中央大街', '哈尔滨冰雪大世界（下午4点进）']],
  ['a table that numbers its days', '天数\t景点\t门票\n1\t鼓山\t40\n2\t上下杭\t0\n2\t平潭北港村\t0', ['鼓山涌泉寺（40）', '上下杭历史街区 北港村（平潭北港村，0）']],
  ['stays, the first as long as the others', '贵阳2天（甲秀楼、黔灵山）+安顺1天（黄果树）+荔波1天（小七孔）', ['“贵阳2天” 甲秀楼', '黔灵山公园', '“安顺1天” 黄果树瀑布', '“荔波1天” 荔波小七孔']],
  ['a guide that warns of a dish, and no place', '哈尔滨避雷：中央大街的冰棍别在风口吃\n不去：极地公园', ['中央大街（哈尔滨避雷：，的冰棍别在风口吃） “不去：极地公园”']],
  ['a diary with its weather and a festival', '2月18日 星期四 晴 大年初二，去中央大街\n2月19日 星期五 雪\n冰雪大世界', ['“2月18日 星期四 大年初二” “晴” 中央大街', '“2月19日 星期五” “雪” 哈尔滨冰雪大世界']],
  ['a table with its hours and beds', '日期\t上午\t下午\t住宿\n5月1日\t拙政园\t平江路\t观前街附近\n5月2日\t虎丘\t留园\t无', ['“5月1日” 拙政园（上午） 平江路（下午） “住宿：观前街附近”', '“5月2日” 虎丘山风景名胜区（上午） 留园（下午）']],
  ['a table with its days above it', '北京\n时间,第一天,第二天\n上午,故宫,颐和园\n晚上,王府井,\n住宿,前门,前门', ['故宫博物院（上午） 王府井步行街（晚上） “住宿：前门”', '颐和园（上午） “住宿：前门”']],
  ['a chat, without its senders', '阿美 09:13\n周末去杭州\n大刘 09:15\n第一天西湖\n阿美 09:16\n第二天灵隐寺，早点去\n大刘 09:20\n好', ['西湖', '灵隐寺（早点去\n好）']],
  ['a mountain that is called as its city', 'D1 宏村 / D2 黄山，看日出 / D3 飞到黄山，休息', ['宏村', '黄山风景区光明顶（看日出）', '“飞到黄山，休息”']],
  ['a bill that names new places', '成都\n第一天锦里。第二天都江堰。一共花了912：锦里86，宽窄巷子买礼物50', ['锦里古街', '都江堰景区 “一共花了912：锦里86，宽窄巷子买礼物50”']],
  ['what is told anew, in short', '潮汕\nD1 牌坊街 D2 南澳岛。等等记反了，南澳岛是D1，牌坊街是D2', ['“牌坊街” 南澳岛', '“南澳岛。\n等等记反了” 潮州牌坊街']],
])('reads %s', (_, text, days) => expect(told(text)).toEqual(days))

// What was paid for several dishes together goes to the last of them and the others get 0, so the
// sum stays right: 人均50 gives 0 and 50, not a recorded price and 50. Where nothing was paid for
// the dishes, each has its price on record, 28 for 海蛎煎 and 25 for 沙茶面. Numbers that belong to
// something else don't count: the hour in 下午2点, the walk of 10分钟, and the tickets of 南普陀寺 and
// 菽庄花园.
it.each([
  ['吃海蛎煎、沙茶面，人均50', [0, 50]],
  ['姜母鸭、土笋冻，一共花了168', [0, 168]],
  ['吃沙茶面花了35', [35]],
  ['沙茶面 25 南普陀寺 10', [25]],
  ['海蛎煎30元、沙茶面25元', [30, 25]],
  ['吃海蛎煎，下午2点去沙坡尾', [28]],
  ['肠粉12双皮奶15.5元', [12, 15.5]],
  ['吃沙茶面、海蛎煎，走路10分钟，门票35元的菽庄花园', [25, 28]],
])('counts no price on record beside what was paid: %s', (meal, prices) => {
  // The city and a stop come first, so that the meal is read as a line within a trip.
  const { days } = readNote(`厦门\n鼓浪屿\n${meal}`)
  // Places are dropped here, as their tickets would otherwise mix with the prices of the dishes.
  expect(days.flat().flatMap(entry => entry.kind === 'dish' ? [entry.dish.price] : [])).toEqual(prices)
})

// The unknown place stands between two that are on record, so the order shows that the find goes
// where the note names it. The hotel in the last line adds no place.
it('finds on the map what isn\'t on record', async () => {
  const noodles = { id: 'N7', title: '胖子牛肉面（总店）', address: '', label: '美食', province: '福建省', city: '厦门市', district: '', location: { lat: 24.45, lng: 118.08 } }
  // Whatever is searched gets the same two answers, the shop in 福州市 first and the one in 厦门市
  // second. The spy sits on an object that other tests share, so it is taken off at the end,
  // before readWithMap is called again without prepared answers.
  const search = vi.spyOn(services.places, 'search').mockResolvedValue([{ ...noodles, city: '福州市' }, noodles])
  const text = '厦门一天\n第一天 南普陀寺 → 胖子牛肉面 → 沙坡尾\n晚上去酒店休息'
  const { places } = await readWithMap(text, 'places')
  // The note says 胖子牛肉面 without （总店）, so the longer title shows that the map's answer was used.
  expect(places.map(({ title }) => title)).toEqual(['南普陀寺', '胖子牛肉面（总店）', '沙坡尾'])
  search.mockRestore()
})

it('takes a place that it finds on the map for the one on record', async () => {
  const { trip } = await readWithMap('第一天 到苏州，下午拙政园', 'trip')
  // The id is looked up by name and not written out, so the test holds when the table gets other
  // ids. It does need 拙政园 to be in the table.
  const garden = sights.find(({ name }) => name === '拙政园')!
  // The picture is made from the id on record, which ties the item to that very sight. Its other
  // fields, and the day on which it stands, aren't compared.
  expect(trip!.journey.flat()).toContainEqual(expect.objectContaining({ name: '拙政园', image: pictures.place(garden.id) }))
})

it('reads long notes beside everything else', async () => {
  // The filler has nine characters with its line break, so LONG / 9 of them come close to LONG. A
  // fraction is dropped by repeat, which costs at most 8 characters, and the other lines add 21,
  // so the text always ends up longer than LONG.
  const text = `厦门两天\n第一天 南普陀寺\n${'慢慢走，不着急。\n'.repeat(LONG / 9)}第二天 鼓浪屿`
  const { trip } = await readWithMap(text, 'trip')
  // Items of other types are left out, so it doesn't matter what becomes of the filler. 鼓浪屿 stands
  // behind all of it and would be missing if the end of the text were cut off.
  expect(trip!.journey.map(day => day.flatMap(item => item.type === 'location' ? [item.name] : []))).toEqual([['南普陀寺'], ['鼓浪屿']])
})

it('finds a place after blanks without end', async () => {
  // A pattern that starts anew at each of the 9000 blanks and runs to the last takes about 40
  // million steps (9000 × 9000 / 2), and a nested one far more. Such a pattern in the reader would
  // show here as a test that stalls.
  const { places } = await readWithMap(`杭州${' '.repeat(9000)}西湖`, 'places')
  expect(places.map(({ title }) => title)).toEqual(['西湖'])
})

it('finds a misspelt city far into a text', () => {
  // The sentence has 8 characters, so 99 of them and 后来去了 put 796 characters before 夏门, which must
  // still be taken for 厦门.
  expect(readNote(`${'风很大，慢慢走。'.repeat(99)}后来去了夏门`).cities.map(({ name }) => name)).toEqual(['厦门市'])
})

// The head stands where a headline would, but 日期, 上午 and 下午 only name the columns; the rows below
// it begin with their dates.
it('never takes the head of a table for a headline', () => {
  expect(readNote('日期\t上午\t下午\n5月1日\t拙政园\t平江路\n5月2日\t虎丘\t留园').title).toBe('')
})

it('takes a headline out of its frame, and never leaves half of one', () => {
  // Brackets go when they enclose the whole headline, as in the first. In the other two they
  // enclose a part of it, 长沙 or 两天, and stay as a pair: stripping signs from the ends alone would
  // leave one without its partner. The ornament ✨ still goes.
  const titles = ['【长沙两天】', '✨【长沙】两天攻略', '长沙【两天】'].map(first => readNote(`${first}\nD1 岳麓书院\nD2 橘子洲`).title)
  expect(titles).toEqual(['长沙两天', '【长沙】两天攻略', '长沙【两天】'])
})

describe('as a trip', () => {
  // The proposal is made from the text together with what was read in it, so both have to come
  // from the same string.
  const propose = (text: string) => noteToProposal(text, readNote(text))

  it('keeps days of which no place is known, as texts', () => {
    // The names of a day stay together in one text, without the heading 第一天, and each day keeps
    // its place in the journey.
    expect(propose('东京两天\n第一天 浅草寺 晴空塔\n第二天 涩谷')?.journey).toEqual([[{ type: 'text', note: '浅草寺 晴空塔' }], [{ type: 'text', note: '涩谷' }]])
    // 今天 and 晚上 alone make no trip: the answer is undefined, not a journey with one text in it.
    expect(propose('今天天气不错，晚上加班')).toBeUndefined()
  })

  it('spreads a long list of places over days', () => {
    // The note tells neither days nor how many there are, so the reader has to divide the list
    // itself.
    const trip = propose('成都想去：宽窄巷子、锦里、武侯祠、杜甫草堂、熊猫基地、春熙路、人民公园、文殊院')!
    expect(trip.journey).toHaveLength(2)
    // Eight names go in and eight items come out, counted over both days; how many stand in each
    // is left open.
    expect(trip.journey.flat()).toHaveLength(8)
  })
})

describe('pictures', () => {
  // Both tests share these bytes, so a test that changes some has to work on a copy, which
  // Buffer.from makes when it is given a buffer.
  const photo = readFileSync(join(import.meta.dirname, 'note.png'))

  it('give their text, from which the days are read', async () => {
    const lines = await readPicture(async () => photo, { who: 1 })
    // Joined with commas, the lines have no breaks between them, so the days must be found within
    // a single line. The patterns ask for the names in their order and allow for whatever was
    // recognised between them.
    expect(told(lines!.join(', '))).toEqual([expect.stringMatching(/南普陀寺.*沙坡尾.*沙茶面/), expect.stringMatching(/鼓浪屿.*日光岩/)])
  })

  it('that are broken, too large or none are refused, and the next one is read', async () => {
    // Bytes 200 to 3999 are overwritten. The first 200 stay as they were, signature and size among
    // them, so the file still begins like a proper PNG and is spoilt further in.
    const broken = Buffer.from(photo).fill(7, 200, 4000)
    const huge = Buffer.from(photo)
    // A PNG keeps its width at byte 16 and its height at byte 20. The file now claims 60000 ×
    // 60000, or 3.6 billion pixels, though it has no more bytes than before.
    huge.writeUInt32BE(60_000, 16)
    huge.writeUInt32BE(60_000, 20)
    // The text has 34 bytes, more than the 32 below which pictureSize gives up at once, so its
    // length alone doesn't rule it out. The three are asked for together, and each must end as
    // undefined without making Promise.all reject.
    expect(await Promise.all([broken, huge, Buffer.from('no picture at all, but long enough')].map(file => readPicture(async () => file, { who: 1 })))).toEqual([undefined, undefined, undefined])
    // The good photo comes last because a failed reading must not hold up the line: if it did,
    // this call would never be answered.
    expect(await readPicture(async () => photo, { who: 1 })).not.toEqual([])
  })
})
