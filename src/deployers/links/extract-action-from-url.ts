import { getQueryStringParam, removeQueryStringParam } from '../../bridge/page/page-address'
import { decodePercentEscapes } from '../../tools/decode-percent-escapes'

/**
 * Returns what the page's URL asks the store front to do, like opening a product: `#performAction=…`. Removes
 * this parameter from the URL, so that a reload doesn't repeat the action.
 */
export function extractActionFromUrl(): { action: string; params?: object } | undefined {
  const text = decodePercentEscapes(getQueryStringParam('performAction') ?? '')
  removeQueryStringParam('performAction', true)
  try {
    const found = JSON.parse(text)
    if (typeof found?.action === 'string') return found
  } catch {
    // The link is wrong: the page ignores its action.
  }
}
