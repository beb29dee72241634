/*
 * Drives a product page built from custom elements. Product data is requested through a remote
 * call to another frame, and then handed to the elements as properties. The open product is kept
 * in `openedProduct`: choosing an option or add-ons changes that record and passes the result on
 * to the elements that depend on it. Events from the elements and actions from other frames lead
 * back into the same functions, so a choice made by code and one made by the shopper take the same
 * path.
 */
import type { ContainerRecord } from '../../../src/client/records/container'
import {
  type ProductModifier,
  type ProductOptionRecord,
  type ProductRecord,
  productOf,
} from '../../../src/client/records/product'
import type { ProductSearchAnswer } from '../../../src/client/records/search'
import { pageGlobals } from './page-globals'

const STORE_ID = '64b0c7d1e2f3a4b5c6d7e801'

const { pellmoraWidget } = pageGlobals
/** `call` runs a function in another frame. `register` lets other frames call a function of this page. */
const { call, register } = pellmoraWidget.utils.remote_function
/**
 * The cast hides that a selector without a match gives null. Calls for elements that a page may
 * lack therefore go on with `??` or `?.`.
 */
const find = <Kind extends Element = HTMLElement>(selector: string) =>
  document.querySelector(selector) as Kind

/** Sets properties of one of the custom elements that show the open product, if the page has it. */
function setProperties(name: string, inputs: object) {
  // The dot belongs to the tag's name, so it is escaped; otherwise the selector would look for a
  // class. If the element is missing, the properties land on a throwaway object.
  Object.assign(find(`#product pm-elements\\.${name}`) ?? {}, inputs)
}

async function requestData<Data>(url: string, data: object): Promise<Partial<Data>> {
  // A rejected call becomes undefined and then an empty object, so callers fall back on their own
  // defaults: a failed search gives an empty list plus the notice.
  const answer = await call('SDK_doJSON', { method: 'GET', url, data }).catch(() => undefined)
  if (!answer?.data) showNotice('Our shelves are out of reach. Please try again later.')
  return (answer?.data ?? {}) as Partial<Data>
}

async function search(params: object): Promise<ProductRecord[]> {
  // `params` is spread last, so a caller can override the store or the limit of 12.
  const search = { merchant_id: STORE_ID, limit: 12, ...params }
  const { products = [] } = await requestData<ProductSearchAnswer>('products/search.json', search)
  return products.map(productOf)
}

async function openProduct(id: string) {
  const [product] = await search({ ids: [id] })
  if (!product) return showNotice('There is no such product.')
  const options = product.merchants?.[0]?.product_options ?? []
  find('#product').hidden = false
  find('#product h1').textContent = product.name ?? ''
  setProperties('product-options-container', { options })
  setProperties('product-item', { productItemDisplayConfig: { showFavorite: true } })
  // The record's default option wins, otherwise the first one. With no options at all, undefined
  // is passed on and the elements are still updated.
  selectOption(product, options.find(option => option.default_option) ?? options[0])
  for (const name of ['external-reviews-main', 'customer-reviews-main', 'product-badge-icons'])
    setProperties(name, { product })
  setProperties('product-badges', { product })
  find('#product').scrollIntoView()
}

let openedProduct: ProductRecord | undefined

/** Selects an option of the open product, and updates the custom elements that depend on it. */
function selectOption(product: ProductRecord, option?: ProductOptionRecord) {
  // This has to come before `selectAddOns` below, which reads the product and its option from
  // here.
  openedProduct = product
  product.option = option
  // An unknown quantity doesn't count as sold out; the strict comparison lets just 0 through.
  const isSoldOut = option?.quantity === 0
  for (const name of ['product-item', 'product-modifiers-selector'])
    setProperties(name, { product: { ...product } })
  // The product is changed in place, so a copy gives the element a new reference. One that
  // compares references would otherwise see no change.
  setProperties('product-cart-actions', { product: { ...product } })
  setProperties('product-availability-notification', {
    product: { ...product },
    hidden: !isSoldOut,
  })
  setProperties('offer-type-offers-container', { product, optionId: option?.option_id })
  setProperties('product-options-container', { selectedOption: option })
  selectAddOns(option?.selected_product_modifiers ?? [])
}

/** Selects add-ons, such as gift wrap. The backend's records call them modifiers. */
function selectAddOns(modifiers: ProductModifier[]) {
  if (!openedProduct?.option) return
  // Kept on the option itself, so that `selectOption` finds the add-ons again when the same option
  // object is chosen later.
  openedProduct.option.selected_product_modifiers = modifiers
  setProperties('product-modifiers-selector', { selectedModifiers: modifiers })
  const option = { ...openedProduct.option }
  setProperties('product-price-discount', { option, selectedProductModifiers: modifiers })
}

function showNotice(text: string) {
  find('#told').textContent = text
}

/** The URL's first parameter except `product-id` decides which products the page lists, and their title. */
function readSearch(address: URLSearchParams): [title: string, params: object] {
  // For example, `?product-id=7&grape=merlot` skips the first pair and gives the title "merlot"
  // with `additional_properties: { grape: ['merlot'] }`. An address with `product-id` alone falls
  // through to the reds.
  for (const [name, value] of address) {
    if (name === 'pm-query') return [`“${value}”`, { text: value }]
    if (name === 'basic-category') return [value, { basic_category: [value] }]
    if (name !== 'product-id') return [value, { additional_properties: { [name]: [value] } }]
  }
  return ['All our reds', { basic_category: ['red'] }]
}

/**
 * Fills the page's custom elements with products, and reacts to their events, as a merchant's own script
 * does.
 */
export async function setUpShopElements() {
  pellmoraWidget.__currentWidgetName = 'StoreFront'
  register('StoreFront_performAction', async ({ action, params }) => {
    const details = params as { id?: string; message?: string; title?: string }
    if (action === 'openProduct' && details.id) openProduct(details.id)
    else if (action === 'showMessage') showNotice(details.message ?? '')
    else showNotice(`The page is asked for “${action}” ${details.title ?? ''}`)
  })
  register('Cart_addToCart_Error', async ({ error }) => showNotice(error.message))
  const listen = <Detail>(name: string, event: string, handle: (detail: Detail) => void) =>
    find(`pm-elements\\.${name}`)?.addEventListener(event, received =>
      handle((received as CustomEvent<Detail>).detail),
    )
  listen<ProductOptionRecord>('product-options-container', 'optionSelected', option => {
    if (openedProduct) selectOption(openedProduct, option)
  })
  listen('product-modifiers-selector', 'modifierSelectedCallback', selectAddOns)

  const address = new URLSearchParams(location.search)
  const id = address.get('product-id')
  // Not awaited: the open product and the list below load side by side.
  if (id) openProduct(id)
  const [title, params] = readSearch(address)
  find('#found').textContent = title
  for (const product of await search(params)) {
    // `createElement` takes the plain name, so the dot has no backslash here, unlike in the
    // selectors.
    const tile = document.createElement('pm-elements.product-item')
    Object.assign(tile, { product })
    find('#tiles').append(tile)
  }
  const page = `merchants/${STORE_ID}/web_categories.json`
  const container = await requestData<ContainerRecord>(page, { merchant_id: STORE_ID })
  Object.assign(find('pm-elements\\.container') ?? {}, { container })
}
