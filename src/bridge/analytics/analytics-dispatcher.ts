import { lazyService } from '../../tools/lazy-service'
import type { PublicText, Reportable, ReportedValue } from '../../tools/public-text'
import { type AnalyticsItem, type AnalyticsPurchase, sendAnalytics } from './analytics-action'

type Id = string | number
type Amount = string | number

interface Product {
  id: Id
  name?: string
  quantity: number
  option: { price?: Amount }
}

interface Subscription {
  id: Id
  plan_name: string
  total_amount: Amount
}

interface GiftCard {
  id: Id
  /** Missing if the shopper chooses the card's value. */
  price?: Amount
}

/** An event at a store, like a tasting. */
interface StoreEvent {
  id: Id
  title: string
  price?: Amount
}

/**
 * Reports to Google and Facebook what shoppers do on our screens. The methods are named after the events:
 * `purchase` buys nothing, but reports a placed order.
 */
export class AnalyticsDispatcher {
  initFacebook(pixelIds: string[]) {
    sendAnalytics('initFacebook', pixelIds)
  }

  addToCart(product: Product) {
    sendAnalytics('addToCart', createProductItem(product))
  }

  removeFromCart(product: Product) {
    sendAnalytics('removeFromCart', createProductItem(product))
  }

  beginCheckout(products: readonly Product[]) {
    sendAnalytics('beginCheckout', products.map(createProductItem))
  }

  beginSubscriptionCheckout({ id, plan_name, total_amount }: Subscription) {
    sendAnalytics('beginCheckout', [createItem(id, plan_name, total_amount)])
  }

  beginGiftCardCheckout({ id, price }: GiftCard) {
    sendAnalytics('beginCheckout', [createItem(id, 'Gift Card', price)])
  }

  beginEventCheckout({ id, title, price }: StoreEvent) {
    sendAnalytics('beginCheckout', [createItem(id, title, price)])
  }

  purchase(
    cart: { merchantId: Id; getProductsList(): readonly Product[] },
    order: { id: Id; total_amount: Amount; tax_amount: Amount },
  ) {
    sendAnalytics('purchase', {
      order_id: order.id,
      affiliation: cart.merchantId,
      total_amount: order.total_amount,
      tax: order.tax_amount,
      items: purchasedItems(cart.getProductsList()),
    })
  }

  /** Reports a bought subscription. It has no order number, so we send its plan's name instead. */
  subscriptionSuccess({ plan_name, total_amount }: Omit<Subscription, 'id'>) {
    sendAnalytics('purchase', {
      order_id: plan_name,
      affiliation: 'Subscription',
      total_amount,
      items: [],
    })
  }

  giftCardPurchase({ id }: Pick<GiftCard, 'id'>) {
    sendAnalytics('purchase', { order_id: id, affiliation: 'GiftCard', items: [] })
  }

  eventPurchase({ id }: Pick<StoreEvent, 'id'>, total_amount?: Amount) {
    sendAnalytics('purchase', { order_id: id, affiliation: 'Event', total_amount, items: [] })
  }

  setUserId(id: Id) {
    sendAnalytics('setUserId', { id })
  }

  trackView<const Title, const Path>(
    title: Title & Reportable<Title>,
    path: Path & Reportable<Path>,
    host?: string,
  ) {
    sendAnalytics('trackView', { title: title as PublicText, path: path as PublicText, host })
  }

  productPage(productId: Id, productName: string) {
    sendAnalytics('productPage', {
      content_ids: [productId],
      content_name: productName,
      content_type: 'product',
    })
  }

  /** Google and Facebook drop events without an action. So if there is none, the category is sent as the action. */
  trackEvent<const Label = undefined>(
    category: string,
    action = category,
    label?: Label & Reportable<Label>,
  ) {
    sendAnalytics('trackEvent', { action, category, label: label as ReportedValue })
  }

  trackTiming(name: string, value: number, category?: string, label?: ReportedValue) {
    sendAnalytics('trackTiming', { name, value, category, label })
  }

  trackException<const Text>(description: Text & Reportable<Text>, isFatal?: boolean) {
    sendAnalytics('trackException', { description: description as PublicText, fatal: isFatal })
  }
}

export const tracker = lazyService(() => new AnalyticsDispatcher())

function createItem(id: Id, name: string, price?: Amount, quantity = 1): AnalyticsItem {
  return {
    id,
    name,
    list_name: '',
    brand: '',
    category: '',
    variant: '',
    list_position: 1,
    quantity,
    price,
  }
}

function createProductItem({ id, name = '', option, quantity }: Product) {
  return createItem(id, name, String(option.price), quantity)
}

/** The products of a placed order. A broken record must not keep the purchase from being reported. */
function purchasedItems(products: readonly Product[]) {
  const items: AnalyticsPurchase['items'] = []
  try {
    for (const product of products) items.push(createProductItem(product))
  } catch (error) {
    const { name, message } = error as Error
    const text = JSON.stringify({ name, message })
    console.error(`Failed adding products to transaction analytics: ${text}`)
  }
  return items
}
