/** An address as WeChat hands it over. */
interface WechatAddress { userName?: string, telNumber?: string, detailInfo?: string }

function parsed(given: unknown): WechatAddress | undefined {
  if (typeof given !== 'string')
    return given && typeof given === 'object' ? given : undefined
  try {
    return JSON.parse(given)
  }
  catch {
    return undefined
  }
}

/** What the form takes of it; the region is for the user to pick. Its blanks come encoded. */
export function wechatAddress(given: unknown) {
  const address = parsed(given)
  if (!address)
    return {}
  const { userName = '', telNumber = '', detailInfo = '' } = address
  return { consignee: userName, phone: telNumber, address: detailInfo.replaceAll('%20', ' ') }
}
