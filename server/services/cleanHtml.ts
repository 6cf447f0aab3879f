import type { Settings } from '../settings'
import sanitize from 'sanitize-html'
import { isOwnPicture } from './bucket'

/** Formatted texts of users without anything that acts, looks strange or comes from elsewhere. Written as editors do, so that phones know their own words again. */
export function cleanHtml(settings: Settings, html: string): string {
  return sanitize(html, {
    allowedTags: ['p', 'br', 'hr', 'h1', 'h2', 'h3', 'h4', 'ul', 'ol', 'li', 'blockquote', 'strong', 'b', 'em', 'i', 'u', 's', 'a', 'img'],
    allowedAttributes: { a: ['href'], img: ['src', 'alt'] },
    allowedSchemes: ['http', 'https'],
    allowProtocolRelative: false,
    // Thousands of tags within each other would keep the server and every reader's phone busy.
    nestingLimit: 30,
    exclusiveFilter: ({ tag, attribs }) => tag === 'img' && !isOwnPicture(settings, attribs.src ?? ''),
  }).replaceAll(' />', '>').trim()
}

/** Whether there is anything to see in it. */
export const saysSomething = (html: string) => html.includes('<img') || sanitize(html, { allowedTags: [] }).replaceAll('&nbsp;', '').trim() !== ''
