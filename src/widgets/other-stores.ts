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
import { money } from '../tools/money'
import { sameId } from '../tools/same-id'
import type { CheckStoreAvailabilityWidget, StoreChoice } from './check-store-availability-widget'
import { makeElement } from './make-element'

type Question = Pick<
  CheckStoreAvailabilityWidget,
  'product' | 'merchantId' | 'merchant' | 'merchants' | 'merchants_map'
>

interface Offer {
  store: ProductMerchantEntry
  option: ProductOptionRecord
  miles: number
}

const MOST = 5
const MANY = 12
/** Distances are told as other pages of the shops tell them. */
const MEAN_RADIUS = 6_371_000
const METRES_IN_A_MILE = 1609
const NOTHING = ', looks like the product is not available in any of our other locations.'

/** The other stores of a site that have a shopper's option, for her to choose from. */
export async function otherStoresList(question: Question, onChange: (choice: StoreChoice) => void) {
  const offers = await findOffers(question)
  if (!offers.length) return makeElement('p', {}, makeElement('b', {}, 'Sorry'), NOTHING)
  const rows = offers.map(offer => {
    const { store, option } = offer
    const merchant = question.merchants_map[store.merchant_id ?? '']
    return rowOf(offer, () => {
      if (merchant) onChange({ product: question.product, merchant, option })
    })
  })
  return makeElement(
    'ul',
    { id: 'pm-availability-item' },
    ...rows.map(row => makeElement('li', {}, row)),
  )
}

/** Those that have it, the nearest first. */
async function findOffers({
  product,
  merchants,
  merchantId,
  merchant,
}: Question): Promise<Offer[]> {
  const here = merchant?.address?.location?.coordinates
  const answer = await fetchAPI<ProductSearchAnswer>('products/search.json', {
    'ids[]': product.id,
    merchant_ids: merchants.map(({ id }) => id),
  })
  // Unanswered, it doesn't tell that no store has one.
  if (!succeeded(answer)) throw new Error('Nobody knows which stores have it')
  const [entry] = answer?.data?.products ?? []
  const stores = (entry && productOf(entry).merchants) || []
  return stores
    .filter(({ merchant_id }) => !sameId(merchant_id, merchantId))
    .flatMap(store => {
      const { coordinates, product_options } = store
      if (!here || !coordinates) return []
      const miles = milesBetween(here, coordinates)
      return (product_options ?? [])
        .filter(option => isSameOption(option, product.option))
        .map(option => ({ store, option, miles }))
    })
    .sort((a, b) => a.miles - b.miles)
    .slice(0, MOST)
}

function rowOf({ store, option, miles }: Offer, choose: () => void) {
  const stock = Number(option.quantity) || 0
  // Merchants' own sheets know the parts of every row by these ids.
  const place = makeElement(
    'span',
    { id: 'pm-location-wrapper' },
    makeElement('span', { id: 'pm-distance', className: 'pm-badge' }, `${miles.toFixed(2)} mi`),
    makeElement(
      'span',
      { id: 'pm-quantity', className: 'pm-badge quiet' },
      `${stock > MANY ? `${MANY}+` : stock} left`,
    ),
    makeElement('span', { id: 'pm-address' }, store.full_address ?? ''),
  )
  const row = makeElement(
    'button',
    { id: 'pm-result-unit', className: 'pm-item' },
    makeElement('b', { id: 'pm-merchant-name' }, `${store.merchant_name}:`),
    makeElement('span', { id: 'pm-price-unit' }, money(option.price)),
    place,
  )
  row.addEventListener('click', choose)
  return row
}

/** Where stores number their options each by itself, the same size and vintage is meant. */
function isSameOption(option: ProductOptionRecord, wanted?: ProductOptionRecord) {
  const text = productOption(wanted)
  return sameId(option.option_id, wanted?.option_id) || (text && productOption(option) === text)
}

function milesBetween([lng, lat]: LngLat, [otherLng, otherLat]: LngLat) {
  const metres = metresBetween({ lat, lng }, { lat: otherLat, lng: otherLng }, MEAN_RADIUS)
  return metres / METRES_IN_A_MILE
}
