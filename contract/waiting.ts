import type { ActionOf, CallName, Controller, RequestName } from './calls'

// Phones have this beside the types: it names calls, and brings none of their schemas.
// Lines die without a word, and answers get lost. What is sent again then depends on the call, so each has its place in one of four lists.

/** How long an answer may take, in ms, where that isn't the usual time. Nothing of this is sent again. */
export const patience = {
  // A language model writes them.
  'ai/Plan foodHot': 300_000,
  'ai/Journey getTicketInfo': 300_000,
  'ai/Journey getTicketInfoFromText': 300_000,
  'map.location.Ai getAiLocationContent': 300_000,
  // Told or asked anew every few seconds: a late answer is worth nothing.
  'plan/Edit editData': 5000,
  'plan/Gps editUserGps': 5000,
  'plan/Gps getUserGpsList': 5000,
} satisfies { [Name in CallName]?: number }

/** They change nothing: sent again. */
const readingRequests = ['address.area', 'address.list', 'address.info', 'afterSale.form', 'afterSale.list', 'afterSale.info', 'afterSale.log', 'money.walletLog', 'other.faqList', 'common.init', 'common.template', 'common.richText', 'coupon.mine', 'order.preview', 'order.list', 'order.detail', 'order.itemDetail', 'order.parcels', 'store.list'] as const satisfies RequestName[]
const reading = {
  'ai/Journey': ['getLogList', 'getLogInfo'],
  'ai/Suggest': ['getData'],
  'baoche/Order': ['getPreOrderInfo', 'getOrderList', 'getOrderInfo'],
  'Cache': ['getData'],
  'chat/Log': ['getLogList', 'getFriendLog', 'getOldLog', 'getPlanLog', 'getOldPlanLog'],
  'chat/Log/getNewLogTap': ['getNewLogTap'],
  'city/Config': ['getOpenList', 'searchCity', 'cityConfig', 'getCityCodeInfo', 'getTopIcon', 'getHotGroup'],
  'city/Group': ['getHotList', 'getProvinceList', 'getCityList'],
  'city/Hot': ['getHotData'],
  'city/Plan': ['getPlan'],
  'city/Specialty': ['getList'],
  'city/Store': ['getStoreList'],
  'city/Tag': ['getCityTag'],
  'design/Config': ['getIndexIcon'],
  'event/Recommended': ['getConfig', 'checkUserIsFree'],
  'feedback/Comment': ['getList'],
  'feedback/Group': ['getList'],
  'feedback/Log': ['getAllList', 'getMyList', 'getData'],
  'feedback/Report': ['getConfig'],
  'friend/Black': ['getList'],
  'friend/Follow': ['myFollow', 'getMyFans'],
  'friend/Friend': ['getMyFriendList'],
  'help/Index': ['getList', 'getInfo'],
  'help/Problem': ['getListAll', 'getInfo'],
  'journey/Traffic': ['getList', 'getInfo', 'getNotGoCount'],
  'map.Location': ['checkLocation'],
  'map.location.Amend': ['getLogInfo', 'getLocationLog', 'getMyLog'],
  'map.location.Collect': ['getMyLog', 'getMyLogNoFinish', 'getInfo', 'userIsCommentList', 'getMyLogFinish'],
  'map.location.comment.Config': ['getTag'],
  'map.location.comment.Info': ['getTimeTag', 'getHotComment', 'getAllComment', 'myLocationComment'],
  'map.location.Group': ['getInfo', 'getList'],
  'map/Book': ['getCityInfo', 'getCityBookList', 'getBookInfo'],
  'map/Life': ['getLifeInfo'],
  'map/Location': ['getInfo', 'searchLocation', 'getNearbyGpsLocation'],
  'map/Log': ['getLog'],
  'medal/Suggest': ['getList', 'getInfo'],
  'medal/User': ['getMedalList', 'getMedalInfo', 'getNotSeeCount', 'getNotSeeList'],
  'mission/Tag': ['getConfig'],
  'notify/Log': ['getNotMsg', 'getList'],
  'plan/Area': ['getProvinceList', 'getCityList', 'pathPlanning'],
  'plan/bill/Ainfo': ['getPlanAAInfo', 'getAboutMyList', 'getAAGetList', 'getAAPayList'],
  'plan/bill/Info': ['getInfo', 'getGroupList', 'getDayList', 'getItemList'],
  'plan/bill/Log': ['getLogList', 'getInfo'],
  'plan/bill/Temp': ['getSysTemp', 'getUserUp', 'getIconList'],
  'plan/bill/Transfer': ['getLog'],
  'plan/Cache': ['getInventory'],
  'plan/Collect': ['getList'],
  'plan/Comment': ['getList', 'getListMini', 'getAll', 'getInfo', 'getCommentCount', 'getPlayInfo', 'getPlanAuth'],
  'plan/Common': ['getPlanHot'],
  'plan/Discuss': ['getPlanComment', 'getCommentAll'],
  'plan/Edit': ['getNowEdit', 'userCanEdit'],
  'plan/Friend': ['userIsInPlan', 'getPlanUserList', 'getShareInfo'],
  'plan/Goal': ['getSysList', 'getList'],
  'plan/Gps': ['getUserGpsList'],
  'plan/Group': ['getList'],
  'plan/info': ['getUserList'],
  'plan/Ing': ['getList', 'getCount'],
  'plan/Like': ['getList'],
  'plan/material/Cache': ['getList'],
  'plan/material/Group': ['getList', 'getInfo'],
  'plan/material/Oneself': ['getList'],
  'plan/Order': ['getOrderList', 'checkUserPay'],
  'plan/Plan': ['getData', 'getBegun', 'getEditPlanShow', 'getMyList', 'getMyInPlan', 'getMyInCount'],
  'plan/plan': ['searchPlan'],
  'plan/Recommend': ['getList', 'getInfo', 'getSwiper'],
  'plan/Temp': ['getTemp'],
  'plan/View': ['getLog'],
  'share/Path': ['getSharePath'],
  'share/Poster': ['getPoster'],
  'shop/Goods': ['getInfo'],
  'sign/Log': ['getDayIsSign', 'getLogCalendar', 'getLogGroupMonthCount', 'getLog', 'getDayInfo'],
  'sign/Mood': ['getConfig', 'getUserList', 'getImgList'],
  'square/Collect': ['getLog', 'geCollectList'],
  'square/Comment': ['getSquareComment', 'getCommentAll'],
  'square/Friend': ['getNoSee'],
  'square/Like': ['getLog', 'getLikeList'],
  'square/Publish': ['getList', 'getUserList', 'getInfo'],
  'square/Report': ['getConfig'],
  'square/Swiper': ['getList'],
  'square/Tag': ['getSendTag'],
  'square/Topic': ['getRecommend', 'search', 'getTipMe', 'getMyFriendList'],
  'store/Common': ['getStoreInfo'],
  'store/Submit': ['getGroup'],
  'system/Image': ['randPlanImg'],
  'tag/Info': ['getSysTagAll', 'getUserTag'],
  'tag/Search': ['getList', 'getListImg'],
  'task/Map': ['getCityList', 'getHotCityList', 'getMapList', 'aiFileTime'],
  'tools/Common': ['ipInfo'],
  'tools/Map': ['decodeGps'],
  'tools/Weather': ['getAddressWeather'],
  'tools/Xiaohongshu': ['getMyList', 'getInfo'],
  'user/Common': ['searchUser', 'getUserMedal'],
  'user/Info': ['getUserIndexInfoSelf', 'getUserIndexInfo', 'getUserEchoInfo', 'getUserAddTime'],
  'user/Level': ['taskList', 'expLog'],
  'user/Login': ['checkMobile'],
  'user/Money': ['getMoneyLog', 'getWithdrawLog'],
  'user/Target': ['getSysConfig'],
  'web/Info': ['getVersion'],
  'Wxcode': ['sceneToPath'],
} as const satisfies { [C in Controller]?: ActionOf<C>[] }

/** They say how something is to be from now on, or ask for leave: sent again, that stays the same. */
const settling = [
  'chat/Log seeLog',
  'chat/Log seePlanLog',
  'cos getKey',
  'friend/Black addData',
  'friend/Black removeData',
  'friend/Follow editFollow',
  'map.Location locationToId',
  'map.location.Collect editData',
  'map.location.comment.Info editSignTime',
  'map.location.comment.Like editData',
  'map/Location addWish',
  'map/Log addLog',
  'medal/User setSee',
  'notify/Log seeMsg',
  'pay.isPaid',
  'plan/bill/Config setBudgetPrice',
  'plan/Cache editInventory',
  'plan/Collect edit',
  'plan/Comment editPlanAuth',
  'plan/Friend addFriend',
  'plan/Friend addPlan',
  'plan/Friend addShareLog',
  'plan/Friend removeUser',
  'plan/Group editPlanGroup',
  'plan/Ing edit',
  'plan/Like edit',
  'plan/Like like',
  'plan/material/Cache editData',
  'plan/material/Group editName',
  'plan/material/Oneself editData',
  'plan/Order isPaid',
  'plan/Pass addPlan',
  'Plan/plan outPlan',
  'plan/Plan editImage',
  'plan/Plan editTop',
  'plan/Plan setPlanFinish',
  'plan/View removeLog',
  'sign/Log editSignLog',
  'square/Collect edit',
  'square/Friend seeTime',
  'square/Like like',
  'tag/Info removeTag',
  'user/Common upUserCid',
  'user/Info changeUserInfo',
  'user/Login logout',
] as const satisfies CallName[]

/** Never sent again, like all that has its own time: nobody needs it later, it costs money or a code each time, or nobody is signed in yet who could be known by it. */
const single = [
  'ai/Journey getImgText',
  'common.debug',
  'pay.start',
  'Pay/WxPay miniPayOrder',
  'plan/Gps removeUserGps',
  'plan/Order addAppOrder',
  'plan/View addView',
  'square/View addLog',
  'tools/Dowimg getFileImage',
  'user/Account checkSms',
  'user/Account closeUser',
  'user/Account sendSms',
  'user/Login accountLogin',
  'user/Login appLogin',
  'user/Login bindMobile',
  'user/Login changeMobileCode',
  'user/Login sendLoginCode',
  'user/Login smsLogin',
  'user/Login wxAppOauth',
  'user/Real real',
  'user/Wx bindPhone',
] as const satisfies CallName[]

/**
 * They make something, or take it away: sent again under the key that phones give them, they happen once, and are answered as the first time.
 * Phones know them by their absence from the other lists.
 */
type Keyed = Names<
  | 'address.del'
  | 'address.edit'
  | 'afterSale.apply'
  | 'afterSale.cancel'
  | 'afterSale.remove'
  | 'afterSale.sendBack'
  | 'ai/Journey aiPlan'
  | 'ai/Journey textToAiAuto'
  | 'baoche/Order subOrder'
  | 'Cache addData'
  | 'Cache delData'
  | 'chat/Log removeLog'
  | 'chat/Msg addMsgToUser'
  | 'city/Tag addTag'
  | 'city/Tag tagLike'
  | 'feedback/Comment addComment'
  | 'feedback/Like like'
  | 'feedback/Log addData'
  | 'feedback/Report addData'
  | 'journey/Traffic editData'
  | 'journey/Traffic removeData'
  | 'map.Location removeData'
  | 'map.location.Amend editData'
  | 'map.location.Amend remove'
  | 'map.location.comment.Info addComment'
  | 'map.location.comment.Info deleteComment'
  | 'map/Log removeLog'
  | 'medal/Suggest editData'
  | 'order.cancel'
  | 'order.receive'
  | 'order.remove'
  | 'order.submit'
  | 'plan/bill/Log editData'
  | 'plan/bill/Log removeLog'
  | 'plan/bill/Temp removeTemp'
  | 'plan/bill/Temp upTemp'
  | 'plan/bill/Transfer addLog'
  | 'plan/bill/Transfer changeStatus'
  | 'plan/bill/Transfer removeLog'
  | 'plan/Comment addData'
  | 'plan/Comment deleteData'
  | 'plan/Discuss addData'
  | 'plan/Discuss deleteData'
  | 'plan/Goal editData'
  | 'plan/Goal removeData'
  | 'plan/Group editData'
  | 'plan/Group removeData'
  | 'plan/material/Cache addData'
  | 'plan/material/Cache removeData'
  | 'plan/material/Group addData'
  | 'plan/material/Group removeData'
  | 'plan/material/Oneself addData'
  | 'plan/material/Oneself removeData'
  | 'plan/Plan copyPlan'
  | 'plan/Plan editPlan'
  | 'plan/Plan removePlan'
  | 'sign/Log userSign'
  | 'sign/Mood userAdd'
  | 'sign/Mood userRemove'
  | 'square/Comment addData'
  | 'square/Comment deleteData'
  | 'square/Publish addData'
  | 'square/Publish deleteData'
  | 'square/Report addData'
  | 'store/Submit sendData'
  | 'tag/Info addTag'
  | 'tools/Dowimg setCosImage'
  | 'tools/Xiaohongshu removeData'
  | 'tools/Xiaohongshu textToMap'
  | 'tools/Xiaohongshu xiaohongshu'
  | 'user/Examine addLog'
  | 'user/Money withdraw'
>

type Names<Name extends CallName> = Name
type Reading = typeof readingRequests[number] | { [C in keyof typeof reading]: `${C} ${typeof reading[C][number]}` }[keyof typeof reading]
type Settling = typeof settling[number]
type Single = typeof single[number] | Exclude<keyof typeof patience, Reading>

/** A call that stands in no list, or in two of them, doesn't compile here: what it names lacks its place. */
type None<Call extends never> = Call
export type Unplaced = None<Exclude<CallName, Reading | Settling | Single | Keyed>>
export type PlacedTwice = None<(Reading & (Settling | Single | Keyed)) | (Settling & (Single | Keyed)) | (Single & Keyed)>

const readers = new Set<string>([...readingRequests, ...Object.entries(reading).flatMap(([controller, actions]) => actions.map(action => `${controller} ${action}`))])
const settlers = new Set<string>(settling)
const singles = new Set<string>([...single, ...Object.keys(patience)])

export const onlyReads = (name: string) => readers.has(name)
export const isSingle = (name: string) => singles.has(name)
/** What is made anew after something of its kind was taken away is another thing, whatever became of the first one's answer. */
export const takesAway = (name: string) => /remove|delete|\bdel/i.test(name)
export const isKeyed = (name: string) => !readers.has(name) && !settlers.has(name) && !singles.has(name)
