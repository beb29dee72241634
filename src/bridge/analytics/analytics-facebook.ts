/*
 * Turns analytics events into commands for Facebook's pixel script, which provides the global
 * function `fbq`. While that function is absent, commands are dropped without an error and are not
 * kept for later. `addPixel` has to come first, because purchases and cart changes go out once for
 * each id registered there, and not at all while there is none.
 */
import type { AnalyticsItem, AnalyticsParams } from './analytics-action'

/**
 * Sends events to the store's Facebook pixels. Some methods are named after the event that they report:
 * `addToCart` changes no cart.
 */
export class FacebookAnalytics {
  private readonly pixelIds: string[] = []

  addPixel(id: string, appId?: string) {
    // A repeated id stops here, so that the pixel is initialised once and doesn't get each event
    // twice.
    if (this.pixelIds.includes(id)) return
    this.pixelIds.push(id)
    sendCommand('init', id)
    if (appId) sendCommand('set', 'mobileBridge', id, appId)
  }

  trackView() {
    // `track` reaches all pixels initialised on the page, so it needs no loop over `pixelIds`.
    sendCommand('track', 'PageView')
  }

  productPage({ content_ids, content_type, content_name }: AnalyticsParams['productPage']) {
    this.sendToPixels('trackSingleCustom', 'ViewContent', {
      content_ids,
      content_type,
      content_name,
    })
  }

  trackEvent({ action, category, label }: AnalyticsParams['trackEvent']) {
    this.sendToPixels('trackSingle', action, { category, label })
  }

  beginCheckout(items: AnalyticsParams['beginCheckout']) {
    sendCommand('track', 'InitiateCheckout', itemListFields(items))
  }

  purchase({ total_amount, items }: AnalyticsParams['purchase']) {
    this.sendToPixels('trackSingle', 'Purchase', {
      currency: 'USD',
      value: total_amount,
      ...itemListFields(items),
      content_type: 'product_group',
    })
  }

  addToCart(item: AnalyticsItem) {
    const fields = { ...itemFields(item), content_ids: [item.id] }
    this.sendToPixels('trackSingleCustom', 'AddToCart', fields)
  }

  removeFromCart(item: AnalyticsItem) {
    this.sendToPixels('trackSingle', 'RemoveFromCart', itemFields(item))
  }

  /** Sends an event to each of the store's pixels, but not to other pixels on the merchant's page. */
  private sendToPixels(kind: 'trackSingle' | 'trackSingleCustom', event: string, fields: object) {
    for (const id of this.pixelIds) sendCommand(kind, id, event, fields)
  }
}

function itemFields({ name, price }: AnalyticsItem) {
  return { content_name: name, content_type: 'product', value: price, currency: 'USD' }
}

/**
 * The default covers an event without a list. Two bottles of one wine and three of another give
 * two `contents` and a `num_items` of 5.
 */
function itemListFields(items: readonly AnalyticsItem[] = []) {
  return {
    contents: items.map(({ id, quantity }) => ({ id, quantity })),
    content_ids: items.map(({ id }) => id),
    num_items: items.reduce((sum, { quantity }) => sum + quantity, 0),
  }
}

function sendCommand(...words: unknown[]) {
  window.fbq?.(...words)
}
