/*
 * Answers requests about stores: it reads them by id, finds them through the products they sell,
 * and ranks them for a shopper. A handler gets a `BackendCall` and returns plain data, or throws a
 * `Refusal`, which the backend turns into an error result. Some handlers search all stores of the
 * database, others only `call.stores`. The store records are returned as they are, because the
 * backend copies a handler's result before it sends it.
 */
import { API_ERROR } from '../../../src/client/api-result'
import type { Handlers } from '../call'
import { flagOf, numberOf, recordOf, textOf, textsOf } from '../parameters'
import { Refusal } from '../refusal'
import { isInside, milesBetween, type Point } from '../shop/places'
import type { Store } from '../shop/stores'
import { getStoreMessages } from './messages'
import { searchProducts } from './search'

type StoreOperation =
  | 'getDetails'
  | 'getMultipleDetails'
  | 'offeringProduct'
  | 'supplyingProducts'
  | 'preferredMerchants'
  | 'appNotificationViewed'
  | 'getMessages'

export const storeHandlers: Pick<Handlers['merchants'], StoreOperation> = {
  getDetails: call => ({ merchant: call.database.getStore(call.pathValue('merchant_id')) }),
  getMultipleDetails: call => {
    const ids = call.texts('ids')
    const { lat, lng } = call.recordValue('coordinates')
    // Points have the longitude first. Without both coordinates there is no position, and
    // `canServe` then skips its tests of place.
    const position: Point | undefined = lat && lng ? [Number(lng), Number(lat)] : undefined
    const stores = call.database.stores.filter(
      store => ids.includes(store.id) && canServe(store, call.text('offer_type'), position),
    )
    // An empty list is refused only if the request named stores. A request without ids gets the
    // empty list.
    if (stores.length || !ids.length) return stores
    throw new Refusal(API_ERROR.noDelivery, 'None of these stores offers that at this place.')
  },
  // Finds the stores that sell at least one product that matches the search.
  offeringProduct: call => {
    const found = searchProducts(
      call.database,
      call.stores.map(({ id }) => id),
      call.parameters,
    )
    // A product can have options from several stores, so a store counts as soon as one option of
    // one found product is its own.
    return call.stores.filter(({ id }) =>
      found.some(({ options }) => options.some(({ storeId }) => storeId === id)),
    )
  },
  // Finds stores by text, place and type, and lists each store's products that match `products_params`.
  supplyingProducts: call => {
    const fields = call.texts('merchant_fields')
    const { text, lat, lng, radius, merchant_type, integrated } =
      call.recordValue('entities_params')
    // An empty text keeps all stores, because every string includes the empty string.
    const searchText = textOf(text).toLowerCase()
    const types = textsOf(merchant_type)
    const stores = (
      lat && lng
        ? call.storesNear([Number(lng), Number(lat)], numberOf(radius, 100_000))
        : call.stores
    )
      .filter(({ name, address }) =>
        `${name} ${address.full_address}`.toLowerCase().includes(searchText),
      )
      .filter(store => !types.length || types.includes(store.merchant_type))
      .filter(store => !flagOf(integrated) || store.integrated)
    // One search covers all the stores found so far. Its products are divided by their options'
    // stores below, so a product that two stores sell is listed under both.
    const products = searchProducts(
      call.database,
      stores.map(({ id }) => id),
      call.recordValue('products_params'),
    )
    const supplying = stores.map(store => ({
      entity: {
        ...Object.fromEntries(fields.map(field => [field, fieldOf(store, field)])),
        id: store.id,
      },
      products: products
        .filter(({ options }) => options.some(option => option.storeId === store.id))
        .map(({ id }) => ({ id, integrated: store.integrated })),
    }))
    // Stores without a matching product go before the page is selected, so they take up no places
    // on it.
    return call.selectPage(
      supplying.filter(({ products }) => products.length),
      100,
    )
  },
  // Sorts the given stores: those in the shopper's city come first.
  preferredMerchants: call => {
    const ids = call.texts('merchant_ids')
    // Without a `product_id` this is falsy, and the filter below looks at the ids only.
    const product = call.text('product_id') && call.database.getProduct(call.text('product_id'))
    const stores = call.database.stores.filter(
      ({ id }) =>
        ids.includes(id) && (!product || product.options.some(option => option.storeId === id)),
    )
    // `address` can be a record with a city or a plain text. The text may be a whole address line,
    // so the score looks for the store's city within it: "1 Elm St, Providence" gives a store in
    // Providence 1 and others 0.
    const city = textOf(recordOf(call.parameters.address).city) || call.text('address')
    const cityScore = (store: (typeof stores)[number]) => Number(city.includes(store.address.city))
    // `filter` made a new array, so sorting it leaves the database's order alone. The sort is
    // stable: stores with the same score keep their order.
    return {
      merchants: stores
        .sort((a, b) => cityScore(b) - cityScore(a))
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

  // Removes a store's notification after the shopper has seen it.
  appNotificationViewed: call => {
    call.database.getStore(call.pathValue('merchant_id')).app_notification = undefined
    return null
  },
  getMessages: call => ({ messages: call.selectPage(getStoreMessages(call)) }),
}

const MAX_PICKUP_MILES = 50

/**
 * Tells whether a store offers this way of getting an order and, if the position is known, whether
 * it does so there. Shipping does not depend on the position.
 */
function canServe(store: Store, offerType: string, position?: Point): boolean {
  const { address, delivery_areas } = store
  switch (offerType) {
    case 'delivery':
      return (
        store.delivery &&
        (!position ||
          delivery_areas.areas.some(({ coordinates }) => isInside(position, coordinates[0]!)))
      )
    case 'shipping':
      return store.shipping
    case 'pickup':
    case 'pick_up':
      // The limit itself is excluded: a store exactly 50 miles away does not qualify.
      return (
        store.pickup &&
        (!position || milesBetween(address.location.coordinates, position) < MAX_PICKUP_MILES)
      )
    // An empty or unknown offer type excludes no store.
    default:
      return true
  }
}

/** Requests ask for the field `pickup` of a store's record by the name `pick_up`. */
function fieldOf(store: object, field: string): unknown {
  return (store as Record<string, unknown>)[field === 'pick_up' ? 'pickup' : field]
}
