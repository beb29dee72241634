import type { Handlers } from '../call'
import { numberOf, recordOf, textOf } from '../parameters'
import { messagesOf } from './messages'
import { searchProducts } from './search'

type Stores =
  | 'getDetails'
  | 'getMultipleDetails'
  | 'offeringProduct'
  | 'supplyingProducts'
  | 'preferredMerchants'
  | 'appNotificationViewed'
  | 'getMessages'

export const stores: Pick<Handlers['merchants'], Stores> = {
  getDetails: call => ({ merchant: call.shop.store(call.segment('merchant_id')) }),
  getMultipleDetails: call => {
    const ids = call.texts('ids')
    return call.shop.stores.filter(({ id }) => ids.includes(id))
  },
  offeringProduct: call => {
    const found = searchProducts(call.shop, call.shop.storeIds, call.parameters)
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
    const products = searchProducts(call.shop, call.shop.storeIds, call.record('products_params'))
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

/** This one search says `pick_up` where the stores' records say `pickup`. */
function fieldOf(store: object, field: string): unknown {
  return (store as Record<string, unknown>)[field === 'pick_up' ? 'pickup' : field]
}
