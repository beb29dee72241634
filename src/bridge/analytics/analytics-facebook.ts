import { basicSettings } from '../../tools/basic-settings'
import { addScript } from '../page/document-head'
import type { AnalyticsItem, AnalyticsParams } from './analytics-action'

/** The pixel's command function. Calls wait in its queue until the pixel's script has loaded. */
interface PixelFunction {
  (...command: unknown[]): void
  /** Handles all commands. The pixel's script sets this function when it has loaded. */
  callMethod?: (...command: unknown[]) => void
  queue: unknown[][]
  push: PixelFunction
  /** Always true, even before the pixel's script has loaded. */
  loaded: boolean
  version: string
}

declare global {
  interface Window {
    fbq?: PixelFunction
    _fbq?: PixelFunction
  }
}

/**
 * Sends events to the store's Facebook pixels. Some methods are named after the event that they report:
 * `addToCart` changes no cart.
 */
export class FacebookAnalytics {
  private readonly pixelIds: string[] = []

  constructor() {
    if (!window.fbq) loadPixel()
  }

  addPixel(id: string, appId?: string) {
    if (this.pixelIds.includes(id)) return
    this.pixelIds.push(id)
    sendCommand('init', id)
    if (appId) sendCommand('set', 'mobileBridge', id, appId)
  }

  trackView() {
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

function loadPixel() {
  const pixel = ((...words: unknown[]) => {
    if (pixel.callMethod) pixel.callMethod(...words)
    else pixel.queue.push(words)
  }) as PixelFunction
  Object.assign(pixel, { push: pixel, loaded: true, version: '2.0', queue: [] })
  window.fbq = pixel
  window._fbq ??= pixel
  addScript(basicSettings.pixelScript)
}
