import { getQueryStringParam, removeQueryStringParam } from '../../bridge/page/page-address'
import { decodeEscapes } from '../../tools/decode-escapes'

/**
 * Returns the action that a link to the merchant's page names for the store front: `#performAction=…`.
 * Removes the action from the page's address, so that a reload or a copied address doesn't repeat the action.
 */
export function extractActionFromUrl(): { action: string; params?: object } | undefined {
  const text = decodeEscapes(getQueryStringParam('performAction') ?? '')
  removeQueryStringParam('performAction', true)
  try {
    const found = JSON.parse(text)
    if (typeof found?.action === 'string') return found
  } catch {
    // The link is wrong: the page ignores its action.
  }
}
