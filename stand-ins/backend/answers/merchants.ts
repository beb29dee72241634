import { API_ERROR } from '../../../src/client/api-result'
import type { CustomerReviews } from '../../../src/client/records/review'
import type { Call, Handlers } from '../call'
import { dollars, priceText } from '../money'
import { numberOf, recordOf, textOf } from '../parameters'
import { Refusal } from '../refusal'
import { appPage, headerMenu, webPage } from './containers'
import { events } from './events'
import { giftCards } from './gift-cards'
import { messagesOf } from './messages'
import { offered, searchAnswer, searchProducts } from './search'

export const merchants: Handlers['merchants'] = {
  ...events,
  ...giftCards,

  search: call => {
    call.shop.store(call.needed('merchant_id'))
    return searchAnswer(call, [call.text('merchant_id')])
  },
  merchantsSearch: call => {
    const stores = call.texts('merchant_ids')
    return {
      products: call
        .page(searchProducts(call.shop, stores, call.parameters))
        .map(product => ({ product: offered(call.shop, product, stores, call.session.customer) })),
    }
  },

  getHeaderContainer: headerMenu,
  __getContainer: call => (call.segment('type') === 'app' ? appPage(call) : webPage(call)),

  discountInfo: call => {
    const { id, options } = call.shop.product(call.segment('product_id'))
    const own = options.filter(({ store }) => store === call.segment('merchant_id'))
    const steps = own.map(option => [
      option.id,
      option.quantityDiscounts.map(({ quantity, saves }) => ({
        quantity,
        discount_amount: dollars(saves),
      })),
    ])
    return { [id]: Object.fromEntries(steps) }
  },

  offers: call => {
    const store = call.shop.store(call.segment('merchant_id'))
    const option = call.shop.option(call.segment('product_id'), call.needed('option_id'))
    const price = `<b>${priceText(option.price)}</b>`
    return [
      { type_html: 'Pick up', description_html: `At ${store.name}`, price_html: price },
      { type_html: 'Delivery', description_html: 'Within the hour', price_html: price },
    ]
  },

  externalReviews: call => {
    const { rating, about } = call.shop.product(call.segment('product_id'))
    if (!rating || rating[0] < 4.6) return { reviews: [], number_of_ratings: 0 }
    const review = { pretty_name: 'The Cork Ledger', acronym: 'CL', review: about }
    return { reviews: [{ ...review, rating: 90 + Math.round(rating[0]) }], number_of_ratings: 1 }
  },
  customerReviews: call => reviewsOf(call),
  customerReview: call => {
    const rating = call.number('rating')
    if (!Number.isInteger(rating) || rating < 1 || rating > 5) {
      throw new Refusal(API_ERROR.invalidParameter, 'Please give one to five stars.')
    }
    call.shop.reviewsOf(call.segment('product_id')).unshift({
      reviewer_name: call.customer.name,
      rating,
      created_at: call.now.toISOString(),
      review: call.text('review'),
      is_empty_review: !call.text('review'),
    })
    return null
  },

  getDetails: call => ({ merchant: call.shop.store(call.segment('merchant_id')) }),
  getMultipleDetails: call => {
    const ids = call.texts('ids')
    return call.shop.stores.filter(({ id }) => ids.includes(id))
  },
  offeringProduct: call => {
    const found = searchProducts(call.shop, storeIds(call), call.parameters)
    return call.shop.stores.filter(({ id }) =>
      found.some(({ options }) => options.some(({ store }) => store === id)),
    )
  },
  supplyingProducts: call => {
    const fields = call.texts('merchant_fields')
    const { text, lat, lng, radius } = call.record('entities_params')
    const wanted = textOf(text).toLowerCase()
    const stores = (
      lat && lng
        ? call.shop.storesNear([Number(lng), Number(lat)], numberOf(radius, 100_000))
        : call.shop.stores
    ).filter(({ name, address }) =>
      `${name} ${address.full_address}`.toLowerCase().includes(wanted),
    )
    const products = searchProducts(call.shop, storeIds(call), call.record('products_params'))
    const supplying = stores.map(store => ({
      entity: {
        ...Object.fromEntries(fields.map(field => [field, fieldOf(store, field)])),
        id: store.id,
      },
      products: products
        .filter(({ options }) => options.some(option => option.store === store.id))
        .map(({ id }) => ({ id, integrated: true })),
    }))
    return call.page(
      supplying.filter(({ products }) => products.length),
      100,
    )
  },
  preferredMerchants: call => {
    const ids = call.texts('merchant_ids')
    const product = call.text('product_id') && call.shop.product(call.text('product_id'))
    const stores = call.shop.stores.filter(
      ({ id }) =>
        ids.includes(id) && (!product || product.options.some(option => option.store === id)),
    )
    const city = textOf(recordOf(call.parameters.address).city) || call.text('address')
    const here = (store: (typeof stores)[number]) => Number(city.includes(store.address.city))
    return {
      merchants: stores
        .sort((a, b) => here(b) - here(a))
        .map(merchant => ({
          merchant,
          offer_types: {
            pick_up: merchant.pickup,
            delivery: merchant.delivery,
            shipping: merchant.shipping,
          },
        })),
    }
  },

  appNotificationViewed: call => {
    call.shop.store(call.segment('merchant_id')).app_notification = undefined
    return null
  },
  getMessages: call => ({ messages: call.page(messagesOf(call)) }),
}

function storeIds(call: Call): string[] {
  return call.shop.stores.map(({ id }) => id)
}

/** This one search says `pick_up` where the stores' records say `pickup`. */
function fieldOf(store: object, field: string): unknown {
  return (store as Record<string, unknown>)[field === 'pick_up' ? 'pickup' : field]
}

function reviewsOf(call: Call): CustomerReviews {
  const reviews = call.shop.reviewsOf(call.segment('product_id'))
  const [average = 0, count = 0] = call.shop.product(call.segment('product_id')).rating ?? []
  const own = reviews.filter(({ reviewer_name }) => reviewer_name)
  return { reviews: own, avarage_rating: average, number_of_ratings: Math.max(count, own.length) }
}
