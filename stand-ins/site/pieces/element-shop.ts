/*
 * Runs a shop page made of `pm-elements` tags by setting their properties and listening to their
 * events. `openElementShop` registers the handlers, then loads the product named in the address
 * and the tiles. A product passes from `openProduct` to `choose`, which sets its option, and on to
 * `takeModifiers`, which sets the modifiers of that option; each step tells the elements
 * concerned. `shown` links later events to the product that was chosen last, and all data comes
 * through `ask`.
 */
import type { ContainerRecord } from '../../../src/client/records/container'
import {
  type ProductModifier,
  type ProductOptionRecord,
  type ProductRecord,
  productOf,
} from '../../../src/client/records/product'
import type { ProductSearchAnswer } from '../../../src/client/records/search'
import { hostPage } from './host-page'

const STORE = '64b0c7d1e2f3a4b5c6d7e801'

const { pellmoraWidget } = hostPage
const { call, register } = pellmoraWidget.utils.remote_function
/**
 * The cast hides that nothing may be found, so calls for optional elements add `?? {}` or `?.`.
 */
const one = <Kind extends Element = HTMLElement>(selector: string) =>
  document.querySelector(selector) as Kind

/** Gives something to an element of the open product, as far as the page has it. */
function give(name: string, inputs: object) {
  // The dot is part of the tag name and has to be escaped, or the selector would look for a class.
  // If the element is absent, the inputs go to an object that nobody keeps.
  Object.assign(one(`#product pm-elements\\.${name}`) ?? {}, inputs)
}

async function ask<Data>(url: string, data: object): Promise<Partial<Data>> {
  // A failed call becomes `undefined` here, so `ask` tells the shopper and returns an empty object
  // instead of rejecting. Callers must therefore expect any field to be absent.
  const answer = await call('SDK_doJSON', { method: 'GET', url, data }).catch(() => undefined)
  if (!answer?.data) tell('Our shelves are out of reach. Please try again later.')
  return (answer?.data ?? {}) as Partial<Data>
}

async function search(params: object): Promise<ProductRecord[]> {
  // The given parameters come last, so a caller can replace the limit or the store.
  const wanted = { merchant_id: STORE, limit: 12, ...params }
  const { products = [] } = await ask<ProductSearchAnswer>('products/search.json', wanted)
  return products.map(productOf)
}

/** Shows a product with everything that can be chosen of it. */
async function openProduct(id: string) {
  const [product] = await search({ ids: [id] })
  if (!product) return tell('There is no such product.')
  const options = product.merchants?.[0]?.product_options ?? []
  one('#product').hidden = false
  one('#product h1').textContent = product.name ?? ''
  give('product-options-container', { options })
  give('product-item', { productItemDisplayConfig: { showFavorite: true } })
  // Prefers the default option, then the first. A product without options passes `undefined`,
  // which `choose` accepts.
  choose(product, options.find(option => option.default_option) ?? options[0])
  for (const name of ['external-reviews-main', 'customer-reviews-main', 'product-badge-icons'])
    give(name, { product })
  give('product-badges', { product })
  // Has to follow the unhiding above, since a hidden element has no place to scroll to.
  one('#product').scrollIntoView()
}

/**
 * Undefined until a product has been opened, so the listeners check it first.
 */
let shown: ProductRecord | undefined

/** Another option is written into the same record, as many shops do it. */
function choose(product: ProductRecord, option?: ProductOptionRecord) {
  // Must be set before `takeModifiers` runs at the end, which works on `shown` and not on a
  // parameter.
  shown = product
  product.option = option
  // Only a stock of exactly 0 counts as sold out; a missing option or an unknown quantity doesn't.
  const isSoldOut = option?.quantity === 0
  for (const name of ['product-item', 'product-modifiers-selector'])
    give(name, { product: { ...product } })
  // Gives a copy because the record itself is changed in place. An element that compares objects
  // would take the same record for unchanged.
  give('product-cart-actions', { product: { ...product } })
  give('product-availability-notification', { product: { ...product }, hidden: !isSoldOut })
  give('offer-type-offers-container', { product, optionId: option?.option_id })
  give('product-options-container', { selectedOption: option })
  // Modifiers are stored on the option, so choosing the same option object again brings its
  // earlier ones back.
  takeModifiers(option?.selected_product_modifiers ?? [])
}

/**
 * Called both by `choose` and when the shopper picks a modifier, so the selector and the price are
 * updated in the same way.
 */
function takeModifiers(modifiers: ProductModifier[]) {
  if (!shown?.option) return
  shown.option.selected_product_modifiers = modifiers
  give('product-modifiers-selector', { selectedModifiers: modifiers })
  // Copied after the modifiers are written, so that the price is given the new ones.
  const option = { ...shown.option }
  give('product-price-discount', { option, selectedProductModifiers: modifiers })
}

function tell(text: string) {
  one('#told').textContent = text
}

/** The search box leads here: each parameter is something to look for. */
function wantedBy(address: URLSearchParams): [title: string, params: object] {
  // The first parameter other than `product-id` decides, and the rest are ignored. For
  // `?product-id=7&color=red` the title is "red" and the search asks for `{ color: ['red'] }`
  // among the additional properties; `?product-id=7` alone leads to the reds.
  for (const [name, value] of address) {
    if (name === 'pm-query') return [`“${value}”`, { text: value }]
    if (name === 'basic-category') return [value, { basic_category: [value] }]
    if (name !== 'product-id') return [value, { additional_properties: { [name]: [value] } }]
  }
  return ['All our reds', { basic_category: ['red'] }]
}

/** Ties the page's elements together, as a merchant's own script does. */
export async function openElementShop() {
  pellmoraWidget.__currentWidgetName = 'StoreFront'
  register('StoreFront_performAction', async ({ action, params }) => {
    const given = params as { id?: string; message?: string; title?: string }
    // An `openProduct` without an id falls through to the last branch and is shown as text, like
    // an action the page doesn't know.
    if (action === 'openProduct' && given.id) openProduct(given.id)
    else if (action === 'showMessage') tell(given.message ?? '')
    else tell(`The page is asked for “${action}” ${given.title ?? ''}`)
  })
  register('Cart_addToCart_Error', async ({ error }) => tell(error.message))
  const listen = <Detail>(name: string, event: string, hear: (detail: Detail) => void) =>
    one(`pm-elements\\.${name}`)?.addEventListener(event, told =>
      hear((told as CustomEvent<Detail>).detail),
    )
  listen<ProductOptionRecord>('product-options-container', 'optionSelected', option => {
    // The event brings only the option, so it is applied to the product in `shown`.
    if (shown) choose(shown, option)
  })
  listen('product-modifiers-selector', 'modifierSelectedCallback', takeModifiers)

  const address = new URLSearchParams(location.search)
  const id = address.get('product-id')
  // Not awaited, so the product and the tiles load side by side.
  if (id) openProduct(id)
  const [title, params] = wantedBy(address)
  one('#found').textContent = title
  for (const product of await search(params)) {
    const tile = document.createElement('pm-elements.product-item')
    // The product is set before the tile joins the page, so it is there when the element is
    // connected.
    Object.assign(tile, { product })
    one('#tiles').append(tile)
  }
  const page = `merchants/${STORE}/web_categories.json`
  const container = await ask<ContainerRecord>(page, { merchant_id: STORE })
  // If the request failed, the element gets an empty object as its `container`.
  Object.assign(one('pm-elements\\.container') ?? {}, { container })
}
