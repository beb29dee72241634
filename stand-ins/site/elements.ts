import { color_scheme } from '../../src/bridge/colors/color-scheme'
import { pellmoraWidget } from '../../src/bridge/pellmora-widget'
import { call, register } from '../../src/bridge/remote-function'
import { fetchWebConfig } from '../../src/bridge/resource-storage'
import { provideWebStorage } from '../../src/bridge/web-storage-provider'
import type { ContainerRecord } from '../../src/client/records/container'
import {
  type ProductModifier,
  type ProductOptionRecord,
  type ProductRecord,
  productOf,
} from '../../src/client/records/product'
import type { ProductSearchAnswer } from '../../src/client/records/search'

const STORE = '64b0c7d1e2f3a4b5c6d7e801'

provideWebStorage()
window.pellmoraWidgetInit = () => {
  pellmoraWidget.init?.({ api_key: 'tarrow-finch' })
}

const one = <Kind extends Element = HTMLElement>(selector: string) =>
  document.querySelector(selector) as Kind
const placed = (name: string, within: ParentNode = document) =>
  within.querySelector(`pm-elements\\.${name}`) as HTMLElement & Record<string, unknown>

async function ask<Data>(url: string, data: object): Promise<Data> {
  const answer = await call('SDK_doJSON', { method: 'GET', url, data })
  return answer.data as Data
}

/** Shows a product with everything that can be chosen of it. */
async function openProduct(id: string) {
  const found = await ask<ProductSearchAnswer>('products/search.json', {
    merchant_id: STORE,
    ids: [id],
  })
  const [entry] = found.products ?? []
  if (!entry) return tell('There is no such product.')
  const product = productOf(entry)
  const options = product.merchants?.[0]?.product_options ?? []
  one('#product').hidden = false
  one('#product h1').textContent = product.name ?? ''
  choose(product, options.find(option => option.default_option) ?? options[0])
  placed('product-options-container').options = options
  for (const name of ['external-reviews-main', 'customer-reviews-main', 'product-badge-icons'])
    placed(name).product = product
  one('#product').scrollIntoView()
}

let shown: ProductRecord | undefined

/** Another option is written into the same record, as many shops do it. */
function choose(product: ProductRecord, option?: ProductOptionRecord) {
  shown = product
  product.option = option
  for (const name of ['product-item', 'product-cart-actions', 'product-modifiers-selector'])
    placed(name, one('#product')).product = { ...product }
  Object.assign(placed('offer-type-offers-container'), { product, optionId: option?.option_id })
  placed('product-options-container').selectedOption = option
  takeModifiers(option?.selected_product_modifiers ?? [])
}

function takeModifiers(modifiers: ProductModifier[]) {
  if (!shown?.option) return
  shown.option.selected_product_modifiers = modifiers
  placed('product-modifiers-selector').selectedModifiers = modifiers
  Object.assign(placed('product-price-discount'), {
    option: { ...shown.option },
    selectedProductModifiers: modifiers,
  })
}

function tell(text: string) {
  one('#told').textContent = text
}

register('StoreFront_performAction', async ({ action, params }) => {
  const given = params as { id?: string; message?: string; title?: string }
  if (action === 'openProduct' && given.id) openProduct(given.id)
  else if (action === 'showMessage') tell(given.message ?? '')
  else tell(`The page is asked for “${action}” ${given.title ?? ''}`)
})
register('Cart_addToCart_Error', async ({ error }) => tell(error.message))

document.addEventListener('DOMContentLoaded', () => {
  placed('product-options-container').addEventListener('optionSelected', event => {
    if (shown) choose(shown, (event as CustomEvent<ProductOptionRecord>).detail)
  })
  placed('product-modifiers-selector').addEventListener('modifierSelectedCallback', event =>
    takeModifiers((event as CustomEvent<ProductModifier[]>).detail),
  )
})

window.addEventListener('PM_pellmoraWidgetReady', async () => {
  pellmoraWidget.__currentWidgetName = 'StoreFront'
  const config = await fetchWebConfig('tarrow-finch')
  // "#newport" shows the page as the other store would.
  const newport = location.hash === '#newport' && config?.merchant_configs?.[1]?.colors
  color_scheme.updateFromConfig(newport || config?.colors)
  pellmoraWidget
    .Iframe?.('one_cart_frame')
    .inject(one('#one_cart'), `${pellmoraWidget.hostName}/one_cart/`, true)

  placed('container').container = await ask<ContainerRecord>(
    `merchants/${STORE}/web_categories.json`,
    { merchant_id: STORE },
  )
  const { products = [] } = await ask<ProductSearchAnswer>('products/search.json', {
    merchant_id: STORE,
    basic_category: ['red'],
    limit: 9,
  })
  for (const product of products.map(productOf)) {
    const tile = document.createElement('pm-elements.product-item')
    Object.assign(tile, { product })
    one('#tiles').append(tile)
  }
  const id = new URLSearchParams(location.search).get('product-id')
  if (id) openProduct(id)
})
