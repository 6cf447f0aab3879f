/*
 * Gathers what pages need again and again: notices and dialogs, ways between pages, phone
 * features, and small calculations on numbers and lists. Most of it passes straight on to the kit,
 * adding the app's default texts or turning an outcome into a plain value. The calculations keep
 * no state, and uploads hold only their own progress notice.
 */
import type { Outcome } from '@/kit'
import { getRandomFourteen } from '@contract/records/plan/tempId'
import { distance, radians } from '@contract/records/point'
import { alert, back, call, clipboard, confirm, download, loading, position, previewImages, push, relaunch, replace, switchTab, toast, topPage, upload } from '@/kit'
import { HOME_PAGE } from './settings'

type ToastIcon = Parameters<typeof toast>[1]

const valueOf = <Value>(result: Outcome<Value>) => result.ok ? result.value : undefined

const goHome = () => switchTab(HOME_PAGE)

async function copy(text: string, done = '复制成功') {
  if (await clipboard.write(text))
    toast(done, 'success')
  else
    toast('复制失败')
}

/** Puts what was picked on another server as it is; the app's own records use the object store. */
function uploadAs(filetype: 'img' | 'video') {
  return async (path: string, url: string) => {
    // Does nothing at first, so that it can be called before any progress was told.
    let done = () => {}
    const answer = await upload({
      url,
      path,
      fields: { filetype },
      onProgress(progress) {
        // Closes the notice of the previous percentage, or they would pile up.
        done()
        done = loading(`上传中${progress}%`)
      },
    })
    // The last notice has no successor to close it.
    done()
    return answer
  }
}

/** Great-circle distance in metres. */
function calcDistanceLine(lat1: number, lng1: number, lat2: number, lng2: number): number {
  return distance({ latitude: lat1, longitude: lng1 }, { latitude: lat2, longitude: lng2 })
}

function distanceToStr(metres: number): string {
  // Cut before comparing, so 1000.9 still reads 1000m.
  const whole = Math.trunc(metres)
  return whole > 1000 ? `${(whole / 1000).toFixed(2)}km` : `${whole}m`
}

/** As people say it: 13.3万 for 132746. */
function shortNumber(count: number): string {
  // `Number` drops a needless `.0`: 20,000 reads 2万, not 2.0万.
  return count < 10_000 ? String(count) : `${Number((count / 10_000).toFixed(1))}万`
}

/** Yuan with one decimal, as the figures of a trip show them. */
function moneyText(yuan: number): string {
  // `Math.round` moves halves upwards, so the sign is taken off first: -0.25 becomes -0.3, not
  // -0.2. The tiny addition lifts halves that floating point leaves just short.
  return (Math.sign(yuan) * Math.round(Math.abs(yuan) * 10 + 1e-6) / 10).toFixed(1)
}

/** A whole number from 1 to `a`, or from `a` to `b`. */
function randomNum(...range: number[]): number {
  const [a = 0, b] = range
  // `Math.random` stays below 1, so for 6 the result runs from 1 to 6.
  if (range.length === 1)
    return Math.trunc(Math.random() * a + 1)
  // With two bounds both can come up, so 5 and 5 give 5. No bound, or more than two, gives 0.
  return range.length === 2 && b !== undefined ? Math.trunc(Math.random() * (b - a + 1) + a) : 0
}

/** All elements' lists as one, or the lists that they keep under a key. */
function arrayMerge<Element>(list: Element[][]): Element[]
function arrayMerge<Key extends string, Element>(list: { [K in Key]: Element[] }[], key: Key): Element[]
function arrayMerge(list: any[], key?: string): unknown[] {
  // Opens one level only; lists inside the joined lists stay lists.
  return list.flatMap(element => key === undefined ? element : element[key])
}

function empty(value: unknown): boolean {
  // Zero and false count as empty here, unlike in `test.empty`; blanks and NaN don't.
  return value === null || value === undefined || value === '' || value === 0 || value === false
    || (Array.isArray(value) && value.length === 0)
}

export const tools = {
  showToast: (text: string) => toast(text),
  loading: (text: string, icon: ToastIcon = 'loading') => toast(text, icon),
  showLoading: (text = '加载中...') => loading(text),
  msgbox: (content: string, title = '提示', confirmText = '我知道了') => alert({ title, content, confirmText }),
  /** Whether the user confirmed. */
  showModal: async (content: string, showCancel = true, title = '提示') => {
    if (showCancel)
      return confirm({ title, content })
    // With a single button there is nothing to refuse, so the answer is true once the dialog is
    // closed.
    await alert({ title, content, confirmText: '确定' })
    return true
  },

  goNewPage: (url: string) => push(url),
  goBack: (count = 1) => back(count),
  goHome,
  goRedirecto: (url: string) => replace(url),
  goLaunch: (url: string) => relaunch(url),
  setPageTitle: (text: string) => topPage.value?.setTitle(text),
  onPageScroll: () => topPage.value?.scrollTo(0),

  copy,
  phoneFunc: (number: string) => number ? call(number) : toast('未设置电话'),
  /** The downloaded file's path on the phone. */
  getNetworkImage: async (url: string) => valueOf(await download({ url })),
  getLocation: async () => {
    const place = await position()
    if (place.ok)
      return place.value
    await tools.showModal('若要使用地位,请点击右上角‘关于小程序’进行相关设置', false)
    // Callers get this falsy text instead of a place, and only after the hint was closed.
    return ''
  },
  preViewShow: (url: string, list = [url]) => previewImages(list, url),
  uploadImg: uploadAs('img'),
  uploadVideo: uploadAs('video'),

  getRandomFourteen,
  randomNum,
  calcDistanceLine,
  degreesToRadians: radians,
  distanceToStr,
  shortNumber,
  moneyText,
  arrayMerge,
  empty,
}
