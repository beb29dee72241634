import type { ColorSchemeMap } from '../bridge/colors/default-colors'
import { lateColorScheme } from '../bridge/colors/late-color-scheme'
import { addStyle } from '../bridge/page/document-head'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { fetchAPI } from '../bridge/resource-storage'
import { succeeded } from '../client/api-result'
import type { LngLat, MerchantRecord } from '../client/records/merchant'
import {
  type ProductMerchantEntry,
  type ProductOptionRecord,
  type ProductRecord,
  productOf,
} from '../client/records/product'
import type { ProductSearchAnswer } from '../client/records/search'
import { productOption } from '../models/option-texts'
import { metresBetween } from '../outside/maps/distance'
import { money } from '../tools/money'
import { sameId } from '../tools/same-id'

/** The product at another store, which the shopper has picked. */
export interface StoreChoice {
  product: ProductRecord
  merchant: MerchantRecord
  option: ProductOptionRecord
}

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

/** Tells a shopper which other stores of a site have the option that she has chosen. */
export class CheckStoreAvailabilityWidget {
  readonly merchant?: MerchantRecord
  readonly merchants_map: Readonly<Record<string, MerchantRecord>>
  contentElement?: HTMLDialogElement

  constructor(
    readonly product: ProductRecord,
    readonly merchantId: string,
    readonly merchants: readonly MerchantRecord[],
    readonly colorScheme?: Partial<ColorSchemeMap>,
  ) {
    this.merchants_map = Object.fromEntries(merchants.map(merchant => [merchant.id, merchant]))
    this.merchant = this.merchants_map[merchantId]
  }

  /** `onChange` decides what a choice leads to, and whether the dialog closes. */
  async checkAvailability(onChange: (choice: StoreChoice) => void) {
    lateColorScheme.update(this.colorScheme)
    const waiting = make('div', { id: 'pm-content-section', role: 'status', ariaLabel: 'Loading' })
    const dialog = this.open(waiting)
    const offers = await this.offers()
    if (!dialog.isConnected) return
    const list = make('ul', { id: 'pm-availability-item' })
    list.append(...offers.map(offer => make('li', {}, this.row(offer, onChange))))
    const nothing = make('p', {}, make('b', {}, 'Sorry'), NOTHING)
    waiting.removeAttribute('role')
    waiting.replaceChildren(offers.length ? list : nothing)
  }

  close() {
    this.contentElement?.close?.()
    this.contentElement?.remove()
  }

  private open(content: Element) {
    // Of two quick taps the first one's answer would lie below the second one's.
    document.querySelector('dialog.pellmora-product-availability')?.remove()
    // The phone app's page is the widget host's own, and stands in a folder there.
    addStyle(`${pellmoraWidget.hostName ? '' : '/'}styles/store_availability.css`)
    const close = make('button', { id: 'pm-close-button', className: 'button-stable' }, 'Close')
    const dialog = make(
      'dialog',
      {
        id: 'pellmora-product-availability',
        className: 'pellmora-product-availability pm-view pm-white-background',
      },
      make('h2', { className: 'pm-product-name-title' }, this.product.name ?? ''),
      make('p', { className: 'pm-product-name-subtitle' }, 'Select one of the locations below:'),
      content,
      close,
    )
    close.addEventListener('click', () => dialog.remove())
    dialog.addEventListener('close', () => dialog.remove())
    // Its padding belongs to what is in it: what meets the dialog itself is a tap beside.
    dialog.addEventListener('click', event => {
      const { left, right, top, bottom } = dialog.getBoundingClientRect()
      const { clientX: x, clientY: y } = event
      const isBeside = x < left || x > right || y < top || y > bottom
      if (event.target === dialog && isBeside) dialog.remove()
    })
    document.body.append(dialog)
    if (dialog.showModal) dialog.showModal()
    else dialog.setAttribute('open', '')
    this.contentElement = dialog
    return dialog
  }

  /** Those that have it, the nearest first. */
  private async offers(): Promise<Offer[]> {
    const { product, merchants, merchantId } = this
    const here = this.merchant?.address?.location?.coordinates
    const answer = await fetchAPI<ProductSearchAnswer>('products/search.json', {
      'ids[]': product.id,
      merchant_ids: merchants.map(({ id }) => id),
    })
    const [entry] = (succeeded(answer) && answer?.data?.products) || []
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

  private row({ store, option, miles }: Offer, onChange: (choice: StoreChoice) => void) {
    const stock = Number(option.quantity) || 0
    // Merchants' own sheets know the parts of every row by these ids.
    const place = make(
      'span',
      { id: 'pm-location-wrapper' },
      make('span', { id: 'pm-distance', className: 'pm-badge' }, `${miles.toFixed(2)} mi`),
      make(
        'span',
        { id: 'pm-quantity', className: 'pm-badge quiet' },
        `${stock > MANY ? `${MANY}+` : stock} left`,
      ),
      make('span', { id: 'pm-address' }, store.full_address ?? ''),
    )
    const row = make(
      'button',
      { id: 'pm-result-unit', className: 'pm-item' },
      make('b', { id: 'pm-merchant-name' }, `${store.merchant_name}:`),
      make('span', { id: 'pm-price-unit' }, money(option.price)),
      place,
    )
    const merchant = this.merchants_map[store.merchant_id ?? '']
    row.addEventListener('click', () => {
      if (merchant) onChange({ product: this.product, merchant, option })
    })
    return row
  }
}

const NOTHING = ', looks like the product is not available in any of our other locations.'

/** Where stores number their options each by itself, the same size and vintage is meant. */
function isSameOption(option: ProductOptionRecord, wanted?: ProductOptionRecord) {
  const text = productOption(wanted)
  return sameId(option.option_id, wanted?.option_id) || (text && productOption(option) === text)
}

function milesBetween([lng, lat]: LngLat, [otherLng, otherLat]: LngLat) {
  const metres = metresBetween({ lat, lng }, { lat: otherLat, lng: otherLng }, MEAN_RADIUS)
  return metres / METRES_IN_A_MILE
}

function make<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  fields: Partial<HTMLElementTagNameMap[Tag]>,
  ...content: (string | Element)[]
) {
  const element = Object.assign(document.createElement(tag), fields)
  if (element instanceof HTMLButtonElement) element.type = 'button'
  element.append(...content)
  return element
}
