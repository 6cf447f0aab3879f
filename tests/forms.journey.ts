/*
 * Fills in one form after another in the browser and compares what it shows before and after a
 * reload, and again once the server has it. A `Form` tells how to open its record, where its
 * fields stand, how to fill them and how to save; `item`, `booking`, `address` and `written` build
 * one and remember the id or path of their record between `open` and `keep`. `read` turns a form
 * into a list of strings, the only measure by which two states are compared. Records that can't be
 * changed later go through `wishes` instead, where the page that follows is searched for the
 * texts.
 */
import type { ItemValue } from '@contract/records/plan'
import type { Locator, Page } from 'playwright-core'
import { blankValue, newDays, newItem } from '@contract/records/plan'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { button, pickPhoto, startLumatra } from './browser'

// Every field of every form: filled in, kept, and read back after a reload.

let lumatra: Awaited<ReturnType<typeof startLumatra>>
beforeAll(async () => void (lumatra = await startLumatra()))
afterAll(() => lumatra.stop())

/** Gives a field something new. */
type Fill = (form: Locator, phone: Page) => Promise<unknown>

/**
 * The first call of `open` must have `isNew` set, since it makes the record or begins a blank one;
 * a later call without it relies on what that call or `keep` has remembered.
 */
interface Form {
  name: string
  /** Opens it on the record that it changes: a new one, or the one before. */
  open: (phone: Page, isNew?: boolean) => Promise<unknown>
  /** Where its fields stand. */
  within: (phone: Page) => Locator
  /**
   * Filled in the order written here, so a field that another one brings up must come after it.
   * The key is the message when a field fails.
   */
  fields: Record<string, Fill>
  /** A page of its own, on which a reload loses nothing. */
  isPage: boolean
  /** Ends the form so that the server has what was entered. */
  keep: (phone: Page) => Promise<unknown>
}

/** Everything that a form tells of its record: texts, what is entered and chosen, colours, pictures. A picked one is shown from the phone until it is saved, and another may stand in until it has come. */
function read(form: Locator): Promise<string[]> {
  // Hidden elements are left out, and so is an element with the class `state` itself; its children
  // are still read.
  return form.evaluate(root => [...root.querySelectorAll<HTMLElement>('*')].filter(element => element.checkVisibility() && !element.matches('.state')).flatMap((element) => {
    // Only the text directly inside an element counts. With the full `textContent`, a word would
    // be repeated for each element around it.
    const texts = [...element.childNodes].filter(node => node.nodeType === Node.TEXT_NODE).map(node => node.textContent!.trim())
    // These are inline styles only; a colour that comes from a style sheet isn't noticed.
    const { color, backgroundColor, textAlign } = element.style
    // A picture's address changes from `blob:` to one below `/store/` when it is saved, so both
    // become 'picked' and compare as equal. Other pictures keep their address, which is how
    // replacing one shows.
    const facts = [...texts, (element as HTMLInputElement).value, (element as HTMLInputElement).checked && 'on', element.ariaChecked, element.ariaPressed, color, backgroundColor, textAlign, (element as HTMLImageElement).src?.replace(/^(?:blob:|.*\/store\/).*/, 'picked')]
    // Empty facts go, so a field without a value adds nothing to the list. An inline style of
    // `initial` counts as none.
    return facts.filter((fact): fact is string => Boolean(fact) && fact !== 'initial')
  }))
}

/**
 * Exact, as 标题 would otherwise also match a placeholder such as 分割线标题. Of several equal fields the
 * last is filled, the one that was added most recently in a growing list.
 */
const type = (name: string, text: string): Fill => form => form.getByPlaceholder(name, { exact: true }).last().fill(text)
/**
 * With a regular expression `exact` has no effect, and the pattern alone decides.
 */
const tap = (name: string | RegExp): Fill => form => form.getByRole('button', { name, exact: true }).last().tap()
/**
 * Without `last`, two radios of the same name make the tap fail instead of choosing one of them.
 */
const choose = (name: string): Fill => form => form.getByRole('radio', { name, exact: true }).tap()
/**
 * The row is looked for in the form, the colour on the whole phone, because the palette needn't
 * stand inside the form.
 */
function colour(row: string, name: string): Fill {
  return async (form, phone) => {
    // A colour may lie where its row was, and the next row where the colour was: a tap there would count as the second of a double tap.
    await form.getByText(row).tap()
    await phone.waitForTimeout(400)
    await phone.getByRole('button', { name, exact: true }).last().tap()
    await phone.waitForTimeout(400)
  }
}
/** As the wheels propose it. */
function time(name: string): Fill {
  // The proposed time is confirmed unchanged. That is enough, since a field that had none shows it
  // now.
  return async (form, phone) => {
    await tap(name)(form, phone)
    await button(phone, '确定').last().tap()
  }
}
function place(opener: string, name: string): Fill {
  // The search opens outside the form, so it is addressed through the phone. `last` takes the
  // newest one where an older search is still in the page.
  return async (form, phone) => {
    await tap(opener)(form, phone)
    await phone.getByPlaceholder('搜索地点', { exact: true }).last().fill(name)
    await button(phone, `选择${name}`).last().tap()
  }
}
/** Asked for in a small form of its own. */
function dialog(opener: string | RegExp, answers: Record<string, string>): Fill {
  // The keys of `answers` are the placeholders of the small form, the values what is typed there.
  return async (form, phone) => {
    await tap(opener)(form, phone)
    for (const [name, text] of Object.entries(answers))
      await phone.getByPlaceholder(name).fill(text)
    await phone.getByRole('button', { name: /^(?:确认|确定)$/ }).last().tap()
  }
}
function photo(opener: string): Fill {
  return async (form, phone) => {
    await tap(opener)(form, phone)
    await pickPhoto(phone)
    // Waits until a picked picture is shown. Where the form already has one, as 地点 does when its
    // second picture field is filled, this passes at once, and the comparison in the test waits
    // for the new one.
    await expect.poll(() => read(form)).toContain('picked')
  }
}

async function save(phone: Page) {
  await button(phone, '保存').first().tap()
  await button(phone, '继续编辑').tap()
}

/** An item of a plan, changed on a sheet of the editor, on a page of its own or right on its card. */
function item(name: string, value: ItemValue | undefined, where: 'sheet' | 'page' | 'card', fields: Form['fields']): Form {
  // Each call of `item` has its own `path`, so tests that run at the same time don't open one
  // another's plan.
  let path: string | undefined
  const card = (phone: Page) => phone.locator('.items').last()
  return {
    name,
    fields,
    isPage: where === 'page',
    async open(phone, isNew) {
      if (isNew) {
        const [day] = newDays(1)
        // Without a value the day stays empty, and the only field of 天气 adds the card itself.
        day!.componentList = value ? [newItem(value)] : []
        // The plan is made through the server, with id -1 for a new one. The id that comes back
        // leads to the editor, which spares the test the steps of creating a plan by hand.
        const id = await lumatra.call(phone, 'plan/Plan/editPlan', { model: { id: -1, name: '表单', plan_json: { list: [day], map: {} } } })
        path = `/pages/travels/third?id=${id}`
      }
      await phone.goto(lumatra.address + path)
      await card(phone).waitFor()
      // A card form is filled in right where it stands. For the other two a tap on the card opens
      // the sheet or page, at a fixed point counted from the card's upper left corner.
      if (where !== 'card')
        await card(phone).locator('.editable').tap({ position: { x: 280, y: 62 } })
    },
    // A sheet is found by its title, so the `name` given to `item` must be exactly what the app
    // calls it.
    within: phone => where === 'card' ? card(phone) : where === 'page' ? phone.locator('.item-page .content').last() : phone.getByRole('dialog', { name, exact: true }),
    // A page or a sheet has to be closed first, as the button that saves the plan belongs to the
    // editor below. A card has nothing to close.
    async keep(phone) {
      if (where === 'page')
        await phone.getByRole('button', { name: /^(?:确认|确定)$/ }).last().tap()
      if (where === 'sheet')
        await phone.getByRole('button', { name: /^(?:收起|关闭)$/ }).last().tap()
      await save(phone)
    },
  }
}

/** A booked flight, written down on its page. */
function booking(fields: Form['fields']): Form {
  // Unknown until `keep` has run, so `open` without `isNew` is only right after it.
  let id: number | undefined
  return {
    name: '机票',
    fields,
    isPage: true,
    open: (phone, isNew) => phone.goto(`${lumatra.address}/pages/journey/traffic/edit${isNew ? '' : `?id=${id}`}`),
    within: phone => phone.locator('.travel-fields').first(),
    async keep(phone) {
      await button(phone, '确认添加').tap()
      await phone.getByText('添加成功').waitFor()
      const booked = await lumatra.call(phone, 'journey/Traffic/getList', {}) as { id: number }[]
      // The page doesn't tell the id of the new flight, so the highest in the list is taken: of 3,
      // 8 and 5 it is 8. This holds as long as ids grow and nothing else is booked for this
      // account in between.
      id = Math.max(...booked.map(({ id }) => id))
    },
  }
}

function address(): Form {
  let path: string | undefined
  return {
    name: '收货地址',
    isPage: true,
    async open(phone, isNew) {
      if (isNew) {
        await phone.goto(lumatra.address)
        // Made with values that differ from those filled in below, such as 江苏省 against 浙江省. Equal
        // ones would change nothing, and the test would wait in vain.
        const { id } = await lumatra.call(phone, 'address/edit', { id: 0, consignee: '林', phone: '13900000000', area_text: '江苏省-南京市-玄武区', address: '珠江路20号', is_default: false, latitude: '', longitude: '' })
        path = `/pages/user/address/edit?id=${id}`
      }
      await phone.goto(lumatra.address + path)
    },
    within: phone => phone.locator('.rows').last(),
    fields: {
      name: type('请填写收货人姓名', '小满'),
      phone: type('请输入收货人手机号', '13800000009'),
      // Only the province is tapped; city and district are left to the wheels. The pause lets them
      // come to rest before 确定 takes what they show.
      region: async (form, phone) => {
        await tap(/^所在地区/)(form, phone)
        await phone.getByRole('dialog').getByText('浙江省', { exact: true }).first().tap()
        await phone.waitForTimeout(500)
        await button(phone, '确定').last().tap()
      },
      place: place('地理位置 点击选择地理位置', '断桥残雪'),
      street: type('如道路、门牌号、小区、楼栋号、单元室等', '北山街1号'),
      // `read` notices the switch through `checked` or `aria-checked`, as it has no text that
      // changes.
      isDefault: form => form.getByRole('switch').tap(),
    },
    async keep(phone) {
      await button(phone, '保存收货地址').tap()
      // Nothing on the page is awaited here, so a fixed second gives the save time to reach the
      // server before the address is opened again.
      await phone.waitForTimeout(1000)
    },
  }
}

/** Something that was written before, changed on the page at this path; `make` answers its id. */
function written(name: string, path: string, make: (phone: Page) => Promise<unknown>, done: string, fields: Form['fields']): Form {
  // Kept from `make` for the second opening, which must show the same record and not make another.
  let id: unknown
  return {
    name,
    fields,
    isPage: false,
    async open(phone, isNew) {
      if (isNew)
        id = await make(phone)
      await phone.goto(`${lumatra.address}${path}?id=${id}`)
      await button(phone, done).waitFor()
    },
    within: phone => phone.locator('main, .above-foot').last(),
    async keep(phone) {
      // Remembered before the tap. Saving ends with another page, so a changed address is the sign
      // that it is done.
      const page = phone.url()
      await button(phone, done).tap()
      await phone.waitForURL(url => url.href !== page)
    },
  }
}

/**
 * The empty place of a new note. The note starts without one, so choosing 断桥残雪 later is a change
 * that `read` can see.
 */
const nowhere = { province_name: '', city_name: '', area_name: '', address: '', address_name: '', latitude: '', longitude: '' }

/**
 * The order within an entry carries meaning. In 交通 both ends are chosen before 互换起点和终点, which
 * turns 断桥残雪 and 灵隐寺 into 灵隐寺 and 断桥残雪; with the ends still empty, nothing would change. The names
 * are typed after it, so they aren't swapped.
 */
const forms: Form[] = [
  address(),
  booking({
    brand: type('如:厦航', '厦航'),
    number: type('如:MF813', 'MF813'),
    gate: type('如:12', '12'),
    seat: type('如:39D', '39D'),
    start: place('出发机场', '断桥残雪'),
    end: place('到达机场', '灵隐寺'),
    departure: time('出发时间'),
    arrival: time('到达时间'),
    price: type('￥', '680.5'),
    note: type('在这里输入备注...', '靠窗'),
    picture: photo('选择图片'),
  }),
  item('地点', blankValue('location'), 'sheet', {
    place: place('选择地点', '断桥残雪'),
    name: type('请选择地点', '断桥'),
    label: choose('公园'),
    price: type('请输入预算', '12.5'),
    start: time('开始时间'),
    end: time('结束时间'),
    note: type('地点备注', '看日出'),
    picture: photo('更换图片'),
    pictures: photo('选择图片'),
  }),
  item('交通', blankValue('traffic'), 'sheet', {
    start: place('选择起点', '断桥残雪'),
    end: place('选择终点', '灵隐寺'),
    swap: tap('互换起点和终点'),
    startName: type('起点地址', '寺门口'),
    endName: type('终点地址', '桥边'),
    leg: tap('步行'),
    price: type('费用', '4'),
    departure: time('出发时间'),
    arrival: time('到达时间'),
    way: tap('自动计算'),
    note: type('交通备注', '走小路'),
    pictures: photo('选择图片'),
  }),
  item('文本', blankValue('text'), 'sheet', {
    text: type('请输入文本内容', '先去喝茶'),
    colour: colour('文字颜色设置', '红色'),
    ground: colour('背景颜色设置', '黄色'),
    align: choose('居中'),
  }),
  item('分割线', blankValue('partition'), 'sheet', {
    title: type('分割线标题', '下午'),
    note: type('分割线备注', '慢慢走'),
    titleColour: colour('标题字体颜色设置', '红色'),
    noteColour: colour('备注文字颜色设置', '绿色'),
    ground: colour('背景颜色设置', '黄色'),
    line: colour('分割线颜色设置', '蓝色'),
    align: choose('右对齐'),
  }),
  item('美食', blankValue('delicacy'), 'page', {
    title: type('标题', '晚饭'),
    mode: choose('图文并茂'),
    food: tap('添加美食'),
    name: type('美食名称', '片儿川'),
    price: type('请输入预算', '18'),
    place: place('选择地点', '断桥残雪'),
    note: type('美食备注', '多放笋'),
    picture: photo('更换图片'),
  }),
  item('待办清单', blankValue('inventory'), 'page', {
    title: type('待办事项标题', '行李'),
    entry: tap('添加待办事项'),
    name: type('事项名称', '雨伞'),
  }),
  item('模拟花费', blankValue('simulatedExpenses'), 'card', {
    title: dialog(/模拟花费/, { 输入标题: '两天的花费' }),
    entry: dialog('添加条目', { 请输入消费备注: '门票', 请输入消费金额: '75.5' }),
  }),
  item('行程位', blankValue('type'), 'card', {
    title: dialog('暂未设置标题', { 请输入标题: '必去' }),
    style: tap('切换样式'),
  }),
  item('大图', blankValue('bigImg'), 'card', { picture: photo('选择图片') }),
  item('小图', blankValue('smallImg'), 'card', { picture: photo('选择图片') }),
  item('天气', undefined, 'card', {
    // There is no card to fill in yet, so the form is ignored and the card comes from the editor's
    // chooser.
    region: async (_, phone) => {
      await button(phone, '更多').last().tap()
      await phone.getByRole('dialog').getByText('天气', { exact: true }).tap()
      await phone.getByPlaceholder('搜索地点名称').fill('杭州')
      await phone.getByRole('dialog').getByText('杭州').first().tap()
    },
  }),
  written('游记', '/pages/tools/timerShaft/send', phone => lumatra.call(phone, 'plan/Comment/addData', {
    model: { id: -1, plan_id: 3, title: '', content: '', images: ['/static/images/logo.svg'], to_bill: 0, buy_price: '', buy_name: '', group_icon: 'vuesax-linear-emoji-happy', group_name: '其他', ...nowhere, user_ing_time: 1_780_000_000 },
  }), '保存修改', {
    pictures: photo('选择图片'),
    title: type('记录此刻', '湖边的晚饭'),
    content: type('输入正文', '三碗片儿川'),
    // The name isn't exact here, so the button is found even where its label holds more than this
    // word.
    place: async (form, phone) => {
      await form.getByRole('button', { name: '位置' }).tap()
      await phone.getByPlaceholder('搜索地点', { exact: true }).last().fill('断桥残雪')
      await button(phone, '选择断桥残雪').last().tap()
    },
    spending: form => form.getByLabel('记录费用').tap(),
    price: type('消费金额', '84.5'),
    note: type('账单备注', '晚饭'),
    // The button is called 其他 because the note was made with that `group_name`. Another group
    // there needs another name here.
    category: async (form, phone) => {
      await form.getByRole('button', { name: '其他' }).tap()
      await phone.getByRole('radio', { name: '美食' }).tap()
    },
  }),
  written('成就建议', '/pages/tools/milestone/feedback/add', phone => lumatra.call(phone, 'medal/Suggest/editData', {
    model: { id: '', name: '雾', note: '雾', kyes: '雾', images: [] },
  }), '完成修改', {
    name: type('填写成就名称', '追雾人'),
    note: type('如到达xxx地方，如去过xxx地方', '看过三次雾'),
    keywords: type('勋章图片将由ai生成，请描述你想要的勋章样式，如可爱猫咪、发芽种子', '雾和桥'),
    picture: photo('选择图片'),
  }),
]

// Each has a phone of its own.
it.concurrent.for(forms)('$name', async ({ open, within, fields, isPage, keep }, { expect }) => {
  const phone = await lumatra.phoneOf('13800000001')
  await open(phone, true)
  // A locator and no fixed element: it is looked up again after the reload and after the second
  // opening, so one variable serves the whole test.
  const form = within(phone)
  await form.waitFor()
  for (const [field, fill] of Object.entries(fields)) {
    // Taken right before the fill, so a change is put down to this field and not to an earlier
    // one.
    const before = await read(form)
    await fill(form, phone)
    await expect.poll(() => read(form), { message: field }).not.toEqual(before)
  }
  // Late effects, such as a picture's final address or a calculated value, should be in before the
  // state is taken that later ones are measured by.
  await phone.waitForTimeout(500)
  const entered = await read(form)
  // Only a page of its own has to keep unsaved entries. The pause gives it time to store them
  // before the reload.
  if (isPage) {
    await phone.waitForTimeout(500)
    await phone.reload()
    await expect.poll(() => read(form)).toEqual(entered)
  }
  await keep(phone)
  // Opened without `isNew`, so the form is built again from the saved record. It must tell the
  // same as before, in the same order.
  await open(phone)
  await expect.poll(() => read(form)).toEqual(entered)
  await phone.context().close()
})

/** Forms whose record can't be changed: sent, and read on the page that comes then. */
const wishes: { name: string, path: string, fields: Record<string, Fill>, send: RegExp, asks?: boolean, told: string[] }[] = [
  {
    name: '提现',
    path: '/pages/user/wallet/withdraw',
    fields: {
      money: type('￥', '12.34'),
      way: choose('支付宝'),
      account: type('请输入收款账号', 'lin@example.com'),
      holder: type('请输入收款人姓名', '林小满'),
    },
    send: /^申请提现/,
    asks: true,
    told: ['提现至支付宝', '12.34 元', '林小满 ****.com'],
  },
  {
    name: '包车',
    path: '/pages/journey/travel/about',
    fields: { name: type('请输入姓名', '林小满'), phone: type('请输入电话', '13800000009') },
    send: /^立即预约/,
    told: ['林小满', '13800000009', '未支付'],
  },
]

it.concurrent.for(wishes)('$name', async ({ path, fields, send, asks, told }, { expect }) => {
  const phone = await lumatra.phoneOf('13800000001')
  await phone.goto(lumatra.address + path)
  const form = phone.locator('main').last()
  await form.getByRole('button', { name: send }).waitFor()
  for (const fill of Object.values(fields))
    await fill(form, phone)
  await form.getByRole('button', { name: send }).tap()
  if (asks)
    await button(phone, '确定').tap()
  // Compares paths only, so a mere change of the query doesn't count as having moved on.
  await phone.waitForURL(url => url.pathname !== path)
  // After the reload the texts can't come from what the form left in memory.
  await phone.reload()
  for (const text of told)
    await expect.poll(() => phone.locator('main').last().textContent()).toContain(text)
  await phone.context().close()
})
