import { render } from 'preact'
import type { ProductRecord } from '../../client/records/product'
import { redraw } from '../../view/redraw'
import { averageAfterWarmUp, measureFrameMs, withoutPreactOptions } from '../../view/redraw.bench'
import { defineElement } from '../define-element'
import { cart } from '../services/cart'
import { CATALOGUE_ELEMENTS } from './elements'
import { ProductItem } from './product-item'

const TILE_COUNT = 100
const ROUND_COUNT = 150

const PIXEL = 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7'

const products = Array.from({ length: TILE_COUNT }, (_, index): ProductRecord => {
  const option = (size: number) => ({
    option_id: `${index}-${size}`,
    merchant_id: 'store',
    price: 10 + index + size / 100,
    quantity: 12,
    option_params: { size: { quantity: size, measure: 'ml', unit: 'bottle' } },
    staff_pick: index % 4 === 0,
    product_badges: index % 4 ? [] : [{ mini_badge_html: '<span class="badge">★</span>' }],
  })
  return {
    id: String(index),
    name: `Wine No. ${index}`,
    basic_category: ['red'],
    views: ['wine'],
    images: { primary: { large: PIXEL } },
    product_rating: 4.2,
    merchants: [{ merchant_id: 'store', product_options: [option(750), option(1500)] }],
  }
})

/**
 * Measures how long 100 product tiles need to appear, and to change with the cart. Compares custom elements
 * with tiles that Preact draws without custom elements.
 */
export async function measureTileSpeed() {
  for (const spec of CATALOGUE_ELEMENTS) defineElement(spec)
  const firstDrawTimes = { elements: [] as number[], plain: [] as number[] }
  const redrawTimes = { elements: [] as number[], plain: [] as number[] }

  const measure = async (
    kind: keyof typeof firstDrawTimes,
    draw: (container: Element) => void,
    round: number,
  ) => {
    const container = document.body.appendChild(document.createElement('main'))
    cart().cartContent = {}
    const began = performance.now()
    draw(container)
    firstDrawTimes[kind].push(performance.now() - began)
    const product = products[(round * 7) % TILE_COUNT]!
    const option = product.merchants![0]!.product_options![0]!
    cart().cartContent = { products: [{ ...product, option, quantity: 1 }] }
    const drawTiles = () => requestAnimationFrame(() => draw(container))
    redrawTimes[kind].push(await measureFrameMs(kind === 'plain' ? drawTiles : redraw))
    render(null, container)
    container.remove()
    // Removed custom elements clean up after 10 ms, which would slow down the next round.
    await new Promise(resolve => setTimeout(resolve, 15))
  }
  const byElements = (container: Element) => {
    for (const product of products) {
      const tile = document.createElement('pm-elements.product-item')
      container.append(Object.assign(tile, { product }))
    }
  }
  const byPreact = (container: Element) =>
    withoutPreactOptions(() =>
      render(
        products.map(product => <ProductItem key={product.id} product={product} />),
        container,
      ),
    )
  for (let round = 0; round < ROUND_COUNT; round++) {
    await measure('elements', byElements, round)
    await measure('plain', byPreact, round)
  }
  return {
    ms: averageAfterWarmUp(firstDrawTimes.elements),
    first: averageAfterWarmUp(firstDrawTimes.elements) / averageAfterWarmUp(firstDrawTimes.plain),
    changed: averageAfterWarmUp(redrawTimes.elements) / averageAfterWarmUp(redrawTimes.plain),
  }
}
