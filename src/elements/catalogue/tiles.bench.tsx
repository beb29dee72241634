/*
 * Measures drawing speed in a browser. One measurement draws the same generated products as custom
 * elements and as plain Preact tiles, the other times redraws of a chat with and without hidden
 * lists. Every round of tiles gets its own container, which is emptied and removed before the
 * next. The results are averages and ratios; a ratio above 1 means that the custom elements, or
 * the hidden lists, cost more time.
 */
import { render } from 'preact'
import type { ProductRecord } from '../../client/records/product'
import { ElementHost } from '../../view/element-host'
import { Outlet } from '../../view/outlet'
import { mount, redraw } from '../../view/redraw'
import { averageAfterWarmUp, measureFrameMs, withoutPreactOptions } from '../../view/redraw.bench'
import { Router } from '../../view/router'
import { defineElement } from '../define-element'
import { cart } from '../services/cart'
import { CATALOGUE_ELEMENTS } from './elements'
import { ProductItem } from './product-item'

const TILE_COUNT = 100
const ROUND_COUNT = 150

/**
 * The image is inside the URL itself, so the tiles wait for no network.
 */
const PIXEL = 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7'

const products = Array.from({ length: TILE_COUNT }, (_, index): ProductRecord => {
  // Each id and price follows from index and size: product 3 at 750 ml has the id "3-750" and
  // costs 10 + 3 + 7.5 = 20.5. Every fourth product, from 0 on, is a staff pick with a badge.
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
  // The definitions must come before `byElements` creates tiles, or the first draw would time
  // elements without behaviour.
  for (const spec of CATALOGUE_ELEMENTS) defineElement(spec)
  const firstDrawTimes = { elements: [] as number[], plain: [] as number[] }
  const redrawTimes = { elements: [] as number[], plain: [] as number[] }

  const measure = async (
    kind: keyof typeof firstDrawTimes,
    draw: (container: Element) => void,
    round: number,
  ) => {
    const container = document.body.appendChild(document.createElement('main'))
    // The round before left a product in the cart, so it is emptied to give each first draw the
    // same start.
    cart().cartContent = {}
    // Counts only the time until `draw` returns, not the painting that follows.
    const began = performance.now()
    draw(container)
    firstDrawTimes[kind].push(performance.now() - began)
    // Steps through the products by 7: rounds 0, 1 and 15 take products 0, 7 and 5. As 7 and 100
    // share no factor, 100 rounds in a row take 100 different products.
    const product = products[(round * 7) % TILE_COUNT]!
    const option = product.merchants![0]!.product_options![0]!
    cart().cartContent = { products: [{ ...product, option, quantity: 1 }] }
    const drawTiles = () => requestAnimationFrame(() => draw(container))
    // Plain tiles change by drawing the whole list again in the next frame, while elements go
    // through the shared `redraw`.
    redrawTimes[kind].push(await measureFrameMs(kind === 'plain' ? drawTiles : redraw))
    // Removing the container alone would leave the Preact components mounted.
    render(null, container)
    container.remove()
    // Removed custom elements clean up after 10 ms, which would slow down the next round.
    await new Promise(resolve => setTimeout(resolve, 15))
  }
  const byElements = (container: Element) => {
    for (const product of products) {
      const tile = document.createElement('pm-elements.product-item')
      // `Object.assign` runs before `append`, so the tile has its product when it enters the page.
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
  // The two kinds take turns within each round, so a browser that slows down over time affects
  // both alike.
  for (let round = 0; round < ROUND_COUNT; round++) {
    await measure('elements', byElements, round)
    await measure('plain', byPreact, round)
  }
  // `first` and `changed` are ratios: 30 ms for elements against 20 ms for plain tiles gives 1.5.
  return {
    ms: averageAfterWarmUp(firstDrawTimes.elements),
    first: averageAfterWarmUp(firstDrawTimes.elements) / averageAfterWarmUp(firstDrawTimes.plain),
    changed: averageAfterWarmUp(redrawTimes.elements) / averageAfterWarmUp(redrawTimes.plain),
  }
}

/** The screens of a page on which the shopper goes from lists of products to a chat. */
const LISTS_AND_CHAT = {
  list: {
    url: '/list/:number',
    // Ignores the number in the URL, so the list screens differ in address but hold the same 100
    // tiles.
    view: () =>
      products.map(product => (
        <ElementHost key={product.id} name="pm-elements.product-item" inputs={{ product }} />
      )),
  },
  chat: {
    url: '/chat',
    view: () => (
      <>
        {Array.from({ length: 3000 }, (_, index) => (
          <p key={index}>Do you have {products[index % TILE_COUNT]!.name}?</p>
        ))}
        <textarea />
      </>
    ),
  },
}

/** Measures the time from a key typed in the chat to the drawn page, with hidden lists of products and without. */
export async function measureKeyBesideHiddenLists(): Promise<{ ms: number; ratio: number }> {
  for (const spec of CATALOGUE_ELEMENTS) defineElement(spec)
  // Visits `listCount` lists and then the chat. The router may hide just as many screens, so the
  // limit leaves room for each list visited.
  const measure = async (listCount: number) => {
    const container = document.body.appendChild(document.createElement('main'))
    const router = new Router<{ list: { number: string }; chat: object }>(LISTS_AND_CHAT, {
      maxHiddenScreens: listCount,
    })
    const unmount = mount(() => <Outlet router={router} />, container)
    for (let number = 0; number < listCount; number++) {
      await router.go('list', { number: String(number) })
      // Gives the browser a frame with this list before the next one takes its place.
      await new Promise(requestAnimationFrame)
    }
    await router.go('chat')
    const times: number[] = []
    // A redraw stands for the typed key; the text field itself gets no input.
    for (let round = 0; round < ROUND_COUNT; round++) times.push(await measureFrameMs(redraw))
    unmount()
    container.remove()
    return averageAfterWarmUp(times)
  }
  await measure(5) // The browser still compiles the code.
  const alone = await measure(0)
  const ms = await measure(5)
  return { ms, ratio: ms / alone }
}
