import { system } from '@/kit'
import { version } from '../../../../package.json'

/** The API server is the one that the app came from. */
export const PELLAN_URL = ''
/** Named requests and shop paths are appended as they are. */
export const API_URL = `${PELLAN_URL}/shop/`
export const VERSION: string = version
export const PLATFORM = system.platform

export const HOME_PAGE = '/pages/index/index'
export const LOGIN_PAGE = '/pages/login/login'
export const BIND_PAGE = '/pages/public/bindPhone'
