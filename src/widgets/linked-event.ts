import { getCurrentURL, getQueryStringParam } from '../bridge/page/page-address'
import { decodeEscapes } from '../tools/decode-escapes'

/** An event to open, with its store. */
export interface EventLink {
  id: string
  /** The store that sells the tickets. */
  merchantId: string
  /**
   * True if `merchantId` is a guess, because the site has several stores and the link names none of them. The
   * event's page then finds the right store itself.
   */
  isStoreGuessed: boolean
}

/**
 * Finds the store of an event. `named` is the store that a link names. As anybody can write such a link, this
 * store counts only if it is one of the site's stores.
 */
export function toEventLink(
  id: string,
  named: string | undefined,
  pageStore: string,
  siteStores: readonly string[],
): EventLink {
  const merchantId = siteStores.find(store => store === named)
  return {
    id,
    merchantId: merchantId ?? pageStore,
    isStoreGuessed: !merchantId && siteStores.length > 1,
  }
}

/** The event that the address of a merchant's page names: `?event-id=12&merchant-id=…`. */
export function findLinkedEvent(
  pageStore: string,
  siteStores: readonly string[],
): EventLink | undefined {
  const address = getCurrentURL()
  const id = decodeEscapes(getQueryStringParam('event-id', address) ?? '')
  const named = getQueryStringParam('merchant-id', address)
  return id ? toEventLink(id, named, pageStore, siteStores) : undefined
}
