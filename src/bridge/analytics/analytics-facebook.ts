import { loaderSettings } from '../../tools/loader-settings'
import { addScript } from '../page/document-head'
import type { AnalyticsActions, AnalyticsItem } from './analytics-action'

/** The pixel's command function. Calls wait in its queue until the pixel's script has loaded. */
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

/** Sends events to the store's Facebook pixels. The merchant's page may also have pixels of its own. */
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
    this.sendToEach('trackSingleCustom', 'ViewContent', { content_ids, content_type, content_name })
  }

  trackEvent({ action, category, label }: AnalyticsActions['trackEvent']) {
    this.sendToEach('trackSingle', action, { category, label })
  }

  beginCheckout(items: AnalyticsActions['beginCheckout']) {
    command('track', 'InitiateCheckout', contentsOf(items))
  }

  purchase({ total_amount, items }: AnalyticsActions['purchase']) {
    this.sendToEach('trackSingle', 'Purchase', {
      currency: 'USD',
      value: total_amount,
      ...contentsOf(items),
      content_type: 'product_group',
    })
  }

  addToCart(item: AnalyticsItem) {
    const fields = { ...fieldsOf(item), content_ids: [item.id] }
    this.sendToEach('trackSingleCustom', 'AddToCart', fields)
  }

  removeFromCart(item: AnalyticsItem) {
    this.sendToEach('trackSingle', 'RemoveFromCart', fieldsOf(item))
  }

  private sendToEach(kind: 'trackSingle' | 'trackSingleCustom', event: string, fields: object) {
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

/**
 * Creates `window.fbq` and loads the pixel's script. Until the script has loaded, `fbq` keeps all commands in
 * a queue, which the script then reads.
 */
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
