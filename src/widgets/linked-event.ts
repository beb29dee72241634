import { getCurrentURL, getQueryStringParam } from '../bridge/page/page-address'
import { decodePercentEscapes } from '../tools/decode-percent-escapes'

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
 * Finds the store of a linked event. Anybody can write a link: the store that it names counts only if it is one
 * of the site's stores.
 */
export function toEventLink(
  id: string,
  linkedStoreId: string | undefined,
  pageStoreId: string,
  siteStoreIds: readonly string[],
): EventLink {
  const merchantId = siteStoreIds.find(storeId => storeId === linkedStoreId)
  return {
    id,
    merchantId: merchantId ?? pageStoreId,
    isStoreGuessed: !merchantId && siteStoreIds.length > 1,
  }
}

/** Finds the event that the URL of a merchant's page names: `?event-id=12&merchant-id=…`. */
export function findLinkedEvent(
  pageStoreId: string,
  siteStoreIds: readonly string[],
): EventLink | undefined {
  const address = getCurrentURL()
  const id = decodePercentEscapes(getQueryStringParam('event-id', address) ?? '')
  const linkedStoreId = getQueryStringParam('merchant-id', address)
  return id ? toEventLink(id, linkedStoreId, pageStoreId, siteStoreIds) : undefined
}
