import { loaderSettings } from '../../tools/loader-settings'
import { addScript } from '../page/document-head'
import type { AnalyticsActions, AnalyticsItem } from './analytics-action'

/** The pixel's command function. Until its script has come, calls wait in its queue. */
interface Pixel {
  (...command: unknown[]): void
  callMethod?: (...command: unknown[]) => void
  queue: unknown[][]
  push: Pixel
  loaded: boolean
  version: string
}

declare global {
  interface Window {
    fbq?: Pixel
    _fbq?: Pixel
  }
}

/** Facebook pixels: the store's, next to whatever pixel the merchant's page has of its own. */
export class FacebookAnalytics {
  private readonly pixels: string[] = []

  constructor() {
    if (!window.fbq) loadPixel()
  }

  addPixel(id: string, appId?: string) {
    if (this.pixels.includes(id)) return
    this.pixels.push(id)
    command('init', id)
    if (appId) command('set', 'mobileBridge', id, appId)
  }

  trackView() {
    command('track', 'PageView')
  }

  productPage({ content_ids, content_type, content_name }: AnalyticsActions['productPage']) {
    this.tellEach('trackSingleCustom', 'ViewContent', { content_ids, content_type, content_name })
  }

  trackEvent({ action, category, label }: AnalyticsActions['trackEvent']) {
    this.tellEach('trackSingle', action, { category, label })
  }

  beginCheckout(items: AnalyticsActions['beginCheckout']) {
    command('track', 'InitiateCheckout', contentsOf(items))
  }

  purchase({ total_amount, items }: AnalyticsActions['purchase']) {
    this.tellEach('trackSingle', 'Purchase', {
      currency: 'USD',
      value: total_amount,
      ...contentsOf(items),
      content_type: 'product_group',
    })
  }

  addToCart(item: AnalyticsItem) {
    const fields = { ...fieldsOf(item), content_ids: [item.id] }
    this.tellEach('trackSingleCustom', 'AddToCart', fields)
  }

  removeFromCart(item: AnalyticsItem) {
    this.tellEach('trackSingle', 'RemoveFromCart', fieldsOf(item))
  }

  private tellEach(kind: 'trackSingle' | 'trackSingleCustom', event: string, fields: object) {
    for (const id of this.pixels) command(kind, id, event, fields)
  }
}

function fieldsOf({ name, price }: AnalyticsItem) {
  return { content_name: name, content_type: 'product', value: price, currency: 'USD' }
}

function contentsOf(items: readonly AnalyticsItem[] = []) {
  return {
    contents: items.map(({ id, quantity }) => ({ id, quantity })),
    content_ids: items.map(({ id }) => id),
    num_items: items.reduce((sum, { quantity }) => sum + quantity, 0),
  }
}

function command(...words: unknown[]) {
  window.fbq?.(...words)
}

/** The script of the pixel looks for exactly this function and takes over its queue. */
function loadPixel() {
  const pixel = ((...words: unknown[]) => {
    if (pixel.callMethod) pixel.callMethod(...words)
    else pixel.queue.push(words)
  }) as Pixel
  Object.assign(pixel, { push: pixel, loaded: true, version: '2.0', queue: [] })
  window.fbq = pixel
  window._fbq ??= pixel
  addScript(loaderSettings.pixelScript)
}
