/*
 * Declares the request for home icons, which takes no fields.
 */
import { call } from '../call'

export interface HomeIcon { icon_image: string, name: string, path: string }

export const designCalls = {
  'design/Config getIndexIcon': call({}).answers<HomeIcon[]>(),
}
