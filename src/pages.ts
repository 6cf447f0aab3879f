import type { Component } from 'vue'
import type { PageEntry, PageTable } from '@/kit'
import { confirm } from '@/kit'

type Flag = 'bar' | 'refresh' | 'fixed'

function page(path: string, title: string, ...flags: Flag[]): PageEntry {
  return { path, title, ...Object.fromEntries(flags.map(flag => [flag, true])) }
}

/** What people open first loads without the list of all other pages. */
const firstPages: Record<string, () => Promise<{ default: Component }>> = {
  'pages/index/index': () => import('./pages/index/index.vue'),
  'pages/travels/info': () => import('./pages/travels/info.vue'),
  'pages/travels/third': () => import('./pages/travels/third.vue'),
}
/** Fetched after the first picture, so that the next page doesn't wait for it. */
export const otherPages = () => import('./pageFiles')

async function load(path: string): Promise<Component> {
  const file = firstPages[path] ?? (await otherPages()).pageFiles[`./${path}.vue`]!
  return (await file()).default
}

/** Small enough to come with the app's code. */
const tabIcons = import.meta.glob<string>('./tabbar/*.svg', { eager: true, query: '?inline', import: 'default' })

/** Every page of the app. "bar": the kit draws its bar with the title; "refresh": pulling down reloads; "fixed": it doesn't scroll as a whole. */
const pages: PageEntry[] = [
  // main package
  page('pages/index/index', '首页', 'fixed'),
  page('pages/index/travels', '我的计划', 'refresh'),
  page('pages/index/test', '测试', 'bar'),
  page('pages/index/notweb', '', 'bar'),
  page('pages/login/login', '登录账号'),
  page('pages/index/map', '地图'),
  page('pages/index/user', '我的', 'refresh'),
  page('pages/index/message', '消息', 'refresh'),
  page('pages/map/index', '景点地图', 'bar', 'fixed'),
  page('pages/share', '分享跳转', 'bar'),
  page('pages/square/info', '笔记详情'),
  // pages/journey
  page('pages/journey/traffic/list', '出行订单'),
  page('pages/journey/traffic/edit', '添加订单'),
  page('pages/journey/groggery/list', '住宿订单'),
  page('pages/journey/ticket/list', '门票订单'),
  page('pages/journey/travel/list', '跟团游订单'),
  page('pages/journey/travel/details', '跟团游订单详情'),
  page('pages/journey/travel/about', '预约'),
  page('pages/journey/coupon/list', '账户卡券'),
  // pages/city
  page('pages/city/food', '城市特产'),
  page('pages/city/map', '特产地图', 'fixed'),
  // pages/shop
  page('pages/shop/goods', '产品详情'),
  page('pages/shop/list', '领券中心'),
  page('pages/shop/confirm', '确认订单'),
  // pages/user
  page('pages/user/wallet/index', '我的钱包'),
  page('pages/user/file', '归档计划'),
  page('pages/user/blacklist', '黑名单'),
  page('pages/user/lv', '等级介绍'),
  page('pages/user/wallet/withdraw', '提现'),
  page('pages/user/wallet/withdraw-log', '提现记录', 'bar'),
  page('pages/user/money/index', '我的钱包'),
  page('pages/user/info', '个人资料'),
  page('pages/user/like', '我的点赞', 'refresh'),
  page('pages/user/myPublish', '我发布的', 'bar', 'refresh'),
  page('pages/user/logout', '注销账号', 'bar'),
  page('pages/user/security', '账号安全', 'bar'),
  page('pages/user/collect', '我的收藏', 'refresh'),
  page('pages/user/follow', '追踪', 'fixed'),
  page('pages/user/address/list', '收货地址'),
  page('pages/user/address/edit', ''),
  // pages/public
  page('pages/public/faq', '常见问题', 'bar'),
  page('pages/public/guide', '指引', 'fixed'),
  page('pages/public/userSelf', '我的主页', 'refresh'),
  page('pages/public/feedback', '问题反馈'),
  page('pages/public/richtext', '', 'bar'),
  page('pages/public/webview', ''),
  page('pages/public/404', '页面不存在', 'bar'),
  page('pages/public/loading', ''),
  page('pages/public/bindPhone', '绑定手机', 'bar'),
  page('pages/public/message', '消息', 'fixed'),
  page('pages/public/chat/info', '聊天详情', 'fixed'),
  page('pages/public/report', '举报'),
  page('pages/public/preview', '预览视频', 'bar'),
  page('pages/public/userPage', '用户主页', 'refresh', 'fixed'),
  // pages/tools
  page('pages/tools/bill/index', '计划账单'),
  page('pages/tools/bill/aalog', 'AA账单'),
  page('pages/tools/bill/edit', '新记花费', 'fixed'),
  page('pages/tools/bill/member', '成员管理', 'bar'),
  page('pages/tools/bill/list', '成员详情', 'bar'),
  page('pages/tools/bill/info', '账单详情', 'bar'),
  page('pages/tools/bill/icon', '图标管理', 'bar'),
  page('pages/tools/bill/time', '时间轴'),
  page('pages/tools/bill/invitejoin', '邀请加入'),
  page('pages/tools/timerShaft/index', '计划游记'),
  page('pages/tools/timerShaft/send', '小记'),
  page('pages/tools/timerShaft/map', '游记地图', 'bar', 'fixed'),
  page('pages/tools/timerShaft/life', '人生地图', 'fixed'),
  page('pages/tools/help/list', '帮助目录'),
  page('pages/tools/help/info', '帮助详情', 'bar'),
  page('pages/tools/book/index', '锦囊'),
  page('pages/tools/book/list', '锦囊列表', 'bar'),
  page('pages/tools/book/info', '锦囊详情', 'bar'),
  page('pages/tools/milestone/index', '成就中心'),
  page('pages/tools/onTheWay/index', '沿途攻略', 'fixed'),
  page('pages/tools/milestone/info', '成就详情'),
  page('pages/tools/milestone/userIndex', '用户成就'),
  page('pages/tools/milestone/feedback/add', '成就提交'),
  page('pages/tools/milestone/feedback/list', '我提交的成就'),
  page('pages/tools/draft/list', '素材库'),
  page('pages/tools/draft/info', '素材详情'),
  page('pages/tools/other/selectCity', '城市选择', 'fixed'),
  page('pages/tools/other/hotAttractions', '热门城市'),
  page('pages/tools/signIn/index', '签到'),
  page('pages/tools/signIn/list', '签到记录'),
  page('pages/tools/signIn/info', '签到详情'),
  // pages/travels
  page('pages/travels/longimg', '导出长图'),
  page('pages/travels/first', '创建计划'),
  page('pages/travels/suggestion', '行程建议'),
  page('pages/travels/info', '详情', 'fixed'),
  page('pages/travels/inventory', '清单', 'bar'),
  page('pages/travels/interactive', '交互', 'fixed'),
  page('pages/travels/search', '搜索计划'),
  page('pages/travels/searchList', '搜索', 'fixed'),
  page('pages/travels/weeklyPicks', '攻略达人', 'fixed'),
  page('pages/travels/sort', '地点排序', 'bar', 'fixed'),
  page('pages/travels/third', '编辑计划', 'fixed'),
  page('pages/travels/createGuidance', '编辑计划'),
  page('pages/travels/poster', '海报'),
  page('pages/travels/recommend', '攻略推荐'),
  page('pages/travels/periphery', '周边可玩', 'fixed'),
  page('pages/travels/ai/aiRecords', 'ai记录'),
  page('pages/travels/ai/foundPlan', '创建ai自动规划', 'fixed'),
  page('pages/travels/ai/foundJourney', '创建行程选点'),
  page('pages/travels/tools/periphery', '城市周边', 'fixed'),
  page('pages/travels/tools/selectSorting', '选择排序', 'fixed'),
  page('pages/travels/tools/citySelect', '城市选择', 'bar', 'fixed'),
  page('pages/travels/store/info', '店铺详情'),
  page('pages/travels/store/authentication', '店铺认证', 'refresh'),
  page('pages/travels/store/storePost', '提交店铺', 'refresh'),
  page('pages/travels/location/user', '用户收藏'),
  page('pages/travels/location/info', '地点详情'),
  page('pages/travels/location/submitIntroduction', '提交介绍', 'bar'),
  page('pages/travels/location/submitRecord', '历史编辑', 'bar'),
  page('pages/travels/location/comment', '地点评论'),
  page('pages/travels/location/group', '景点合集'),
  // pages/component
  page('pages/component/delicacy', '美食'),
  page('pages/component/foodMap', '美食地图', 'fixed'),
  page('pages/component/food', '美食参考'),
  page('pages/component/traffic', '交通'),
  page('pages/component/travelsAdd', '从游记导入', 'fixed'),
  page('pages/component/partition', '分割线'),
  page('pages/component/text', '文本'),
  page('pages/component/inventory', '待办清单'),
  page('pages/component/continuous', '连续添加地址', 'fixed'),
  page('pages/component/xiaohongshu', '小红书地点提取', 'fixed'),
  page('pages/component/weather', '天气', 'fixed'),
  page('pages/component/location', '单地点'),
  // pages/square/public
  page('pages/square/public/videoSend', '发布'),
  page('pages/square/public/imageSend', '发布'),
  page('pages/square/public/imageEdit', '编辑帖子'),
  page('pages/square/public/videoEdit', '编辑帖子'),
  page('pages/square/public/search', '搜索笔记', 'bar'),
  page('pages/square/public/searchList', '搜索笔记', 'bar'),
  // pages/feedback
  page('pages/feedback/index', '大家反馈', 'bar', 'refresh'),
  page('pages/feedback/my', '我的反馈'),
  page('pages/feedback/info', '反馈详情'),
  page('pages/feedback/add', '添加反馈'),
  page('pages/feedback/report', '举报'),
  // pages/order
  page('pages/order/payment/method', '收银台', 'bar'),
  page('pages/order/payment/result', '支付结果', 'bar'),
  page('pages/order/list', '订单列表', 'refresh'),
  page('pages/order/planList', '已购计划', 'bar', 'refresh'),
  page('pages/order/detail', '订单详情', 'refresh'),
  page('pages/order/after-sale/detail', '售后详情', 'bar'),
  page('pages/order/after-sale/list', '售后列表', 'bar'),
  page('pages/order/after-sale/log', '售后记录', 'bar'),
  page('pages/order/after-sale/refund', '申请售后'),
  page('pages/order/express/distribution-detail', '配送详情', 'bar'),
  page('pages/order/express/express-detail', '物流详情', 'bar'),
  page('pages/order/express/express-list', '包裹列表', 'bar'),
  page('pages/order/express/store-address', '选择自提点'),
]

export const pageTable: PageTable = {
  pages,
  tabs: [
    tab('首页', 'pages/index/index', 'shouye'),
    tab('计划', 'pages/index/travels', 'jihua'),
    tab('在这城', 'pages/index/map', 'ditu'),
    tab('消息', 'pages/index/message', 'xiaoxi'),
    tab('我的', 'pages/index/user', 'wode'),
  ],
  home: 'pages/index/index',
  notFound: 'pages/public/404',
  load,
  mayLeave: () => confirm('您确定要退出应用吗？'),
  worker: import.meta.env.PROD ? '/worker.js' : undefined,
  preload: {
    after: ['pages/index/index', 'pages/index/travels'],
    packages: ['pages/public', 'pages/travels', 'pages/component', 'pages/tools', 'pages/square/public', 'pages/user', 'pages/feedback', 'pages/city', 'pages/order'],
  },
}

function tab(text: string, path: string, icon: string) {
  return { text, path, icon: tabIcons[`./tabbar/${icon}0.svg`]!, selectedIcon: tabIcons[`./tabbar/${icon}1.svg`]! }
}
