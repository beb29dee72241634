import { getCurrentURL, getQueryStringParam } from '../bridge/page/page-address'
import { decodeEscapes } from '../tools/decode-escapes'

export interface EventOfSite {
  id: string
  /** The store that sells its tickets. */
  merchantId: string
  /** Nobody has said which of the site's stores that is: it may be another one. */
  findsStore: boolean
}

/** An event of one of a site's stores. What names another store, like a link of somebody's, names none. */
export function eventOfSite(
  id: string,
  named: string | undefined,
  pageStore: string,
  siteStores: readonly string[],
): EventOfSite {
  const merchantId = siteStores.find(store => store === named)
  return {
    id,
    merchantId: merchantId ?? pageStore,
    findsStore: !merchantId && siteStores.length > 1,
  }
}

/** The one that the address of a merchant's page names: `?event-id=12&merchant-id=…`. */
export function linkedEvent(
  pageStore: string,
  siteStores: readonly string[],
): EventOfSite | undefined {
  const address = getCurrentURL()
  const id = decodeEscapes(getQueryStringParam('event-id', address) ?? '')
  const named = getQueryStringParam('merchant-id', address)
  return id ? eventOfSite(id, named, pageStore, siteStores) : undefined
}
