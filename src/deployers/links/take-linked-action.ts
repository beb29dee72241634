import { getQueryStringParam, removeQueryStringParam } from '../../bridge/page/page-address'
import { decodeEscapes } from '../../tools/decode-escapes'

/**
 * What a link to the merchant's page would have the store front do: `#performAction=…`. Once: it is none
 * of what a shopper reloads, or copies for others.
 */
export function takeLinkedAction(): { action: string; params?: object } | undefined {
  const text = decodeEscapes(getQueryStringParam('performAction') ?? '')
  removeQueryStringParam('performAction', true)
  try {
    const found = JSON.parse(text)
    if (typeof found?.action === 'string') return found
  } catch {
    // Whoever wrote the link has made a mistake: the page shows without it.
  }
}
