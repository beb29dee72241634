/*
 * Asks the search API for one product at all of the site's stores, and turns the answer into a
 * list of buttons. The store where the shopper already is drops out. The other stores' options are
 * matched with the wanted one, sorted by distance from the shopper's store and cut to the nearest
 * few. A click on a row hands the product, store and option to the caller. Without a match the
 * result is a sentence instead of a list, and a failed request rejects the promise, so a caller
 * has to handle both.
 */
import { fetchAPI } from '../bridge/resource-storage'
import { succeeded } from '../client/api-result'
import type { LngLat } from '../client/records/merchant'
import {
  type ProductMerchantEntry,
  type ProductOptionRecord,
  productOf,
} from '../client/records/product'
import type { ProductSearchAnswer } from '../client/records/search'
import { productOption } from '../models/option-texts'
import { metresBetween } from '../outside/maps/distance'
import { isZero } from '../tools/is-zero'
import { formatPrice } from '../tools/money'
import { sameId } from '../tools/same-id'
import type { CheckStoreAvailabilityWidget, StoreChoice } from './check-store-availability-widget'
import { makeElement } from './make-element'

/** `merchant` is the store at which the shopper has found the product. `merchants` are the site's stores. */
type ProductAndStores = Pick<
  CheckStoreAvailabilityWidget,
  'product' | 'merchantId' | 'merchant' | 'merchants' | 'merchants_map'
>

/**
 * One row of the list. A store with two matching options gives two of these, and so uses up two of
 * the `MAX_SHOWN_STORES` places.
 */
interface StoreWithOption {
  store: ProductMerchantEntry
  option: ProductOptionRecord
  miles: number
}

const MAX_SHOWN_STORES = 5
/** A larger stock shows as "12+". */
const MAX_SHOWN_STOCK = 12
const EARTH_RADIUS_METRES = 6_371_000
const METRES_IN_A_MILE = 1609
/**
 * Starts with a comma because it follows the bold word “Sorry”.
 */
const NOT_AVAILABLE_TEXT =
  ', looks like the product is not available in any of our other locations.'

/** Creates the list of the site's other stores that have the product in the same size and vintage. */
export async function createOtherStoresList(
  search: ProductAndStores,
  onChange: (choice: StoreChoice) => void,
) {
  const stores = await findStoresWithOption(search)
  if (!stores.length) return makeElement('p', {}, makeElement('b', {}, 'Sorry'), NOT_AVAILABLE_TEXT)
  const rows = stores.map(storeWithOption => {
    const { store, option } = storeWithOption
    // A store that isn't in `merchants_map` still gets a row, but a click on it does nothing.
    const merchant = search.merchants_map[store.merchant_id ?? '']
    return createRow(storeWithOption, () => {
      if (merchant) onChange({ product: search.product, merchant, option })
    })
  })
  return makeElement(
    'ul',
    { id: 'pm-availability-item' },
    ...rows.map(row => makeElement('li', {}, row)),
  )
}

async function findStoresWithOption({
  product,
  merchants,
  merchantId,
  merchant,
}: ProductAndStores): Promise<StoreWithOption[]> {
  const ownLocation = merchant?.address?.location?.coordinates
  const answer = await fetchAPI<ProductSearchAnswer>('products/search.json', {
    'ids[]': product.id,
    merchant_ids: merchants.map(({ id }) => id),
  })
  // A failed request doesn't mean that no store has the option.
  if (!succeeded(answer)) throw new Error('Nobody knows which stores have it')
  const [entry] = answer?.data?.products ?? []
  // If the answer doesn't contain the product, `entry` is undefined and the list of stores is
  // empty.
  const stores = (entry && productOf(entry).merchants) || []
  return stores
    .filter(({ merchant_id }) => !sameId(merchant_id, merchantId))
    .flatMap(store => {
      const { coordinates, product_options } = store
      // Without both locations there is no distance to sort by, so the store is left out. If the
      // shopper's own store has no coordinates, that leaves out every store.
      if (!ownLocation || !coordinates) return []
      const miles = milesBetween(ownLocation, coordinates)
      return (product_options ?? [])
        .filter(option => !isZero(option.price) && isSameOption(option, product.option))
        .map(option => ({ store, option, miles }))
    })
    .sort((a, b) => a.miles - b.miles)
    .slice(0, MAX_SHOWN_STORES)
}

function createRow({ store, option, miles }: StoreWithOption, choose: () => void) {
  // A missing or unreadable quantity counts as 0 and shows as “0 left”. A stock of 12 shows as “12
  // left”, and 13 as “12+ left”.
  const stock = Number(option.quantity) || 0
  // These ids are the same in every row, because merchants' style sheets use them.
  const details = makeElement(
    'span',
    { id: 'pm-location-wrapper' },
    makeElement('span', { id: 'pm-distance', className: 'pm-badge' }, `${miles.toFixed(2)} mi`),
    makeElement(
      'span',
      { id: 'pm-quantity', className: 'pm-badge quiet' },
      `${stock > MAX_SHOWN_STOCK ? `${MAX_SHOWN_STOCK}+` : stock} left`,
    ),
    makeElement('span', { id: 'pm-address' }, store.full_address ?? ''),
  )
  const row = makeElement(
    'button',
    { id: 'pm-result-unit', className: 'pm-item' },
    makeElement('b', { id: 'pm-merchant-name' }, `${store.merchant_name}:`),
    makeElement('span', { id: 'pm-price-unit' }, formatPrice(option.price)),
    details,
  )
  row.addEventListener('click', choose)
  return row
}

/** Stores may have different ids for the same option: then its size and vintage are compared. */
function isSameOption(option: ProductOptionRecord, wanted?: ProductOptionRecord) {
  const text = productOption(wanted)
  // An empty text matches nothing. Otherwise two options that both have no text would count as the
  // same.
  return sameId(option.option_id, wanted?.option_id) || (text && productOption(option) === text)
}

/**
 * Coordinates are pairs with the longitude first; swapping them would give wrong distances without
 * an error. For example, 3218 metres / 1609 = 2, which the row shows as “2.00 mi”.
 */
function milesBetween([lng, lat]: LngLat, [otherLng, otherLat]: LngLat) {
  const metres = metresBetween({ lat, lng }, { lat: otherLat, lng: otherLng }, EARTH_RADIUS_METRES)
  return metres / METRES_IN_A_MILE
}
