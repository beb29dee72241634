import { Component, type ComponentType, createElement, options, render } from 'preact'
import { mount, redraw } from './redraw'

interface Product {
  id: number
  name: string
  price: number
  sizes: string[]
  quantity: number
}

const ROUNDS = 150
/** The first rounds don't count: the browser still compiles the code. */
const WARM_UP_ROUNDS = 50

class Tile extends Component<{ product: Product }> {
  size = this.props.product.sizes[0]

  override render({ product }: { product: Product }) {
    return (
      <li class="tile">
        <img alt="" width="1" height="1" />
        <h3>{product.name}</h3>
        <Price amount={product.price * product.quantity} />
        <select onChange={event => (this.size = event.currentTarget.value)}>
          {product.sizes.map(size => (
            <option key={size} selected={size === this.size}>
              {size}
            </option>
          ))}
        </select>
        <button type="button" disabled={!product.quantity} onClick={() => product.quantity--}>
          –
        </button>
        <span class={product.quantity ? 'quantity' : 'none'}>{product.quantity}</span>
        <button type="button" onClick={() => product.quantity++}>
          +
        </button>
      </li>
    )
  }
}

const Price = ({ amount }: { amount: number }) => <p class="price">{`$${amount.toFixed(2)}`}</p>

/** The average time of one drawing, with our `redraw()` and with Preact alone. */
export interface RedrawTimes {
  withRedrawMs: number
  withPreactMs: number
}

/** Measures how long it takes to draw a page of 500 products again after one quantity has changed. */
export function measureTileRedraw(): Promise<RedrawTimes> {
  const products = Array.from({ length: 500 }, (_, id) => ({
    id,
    name: `Wine No. ${id}`,
    price: 10 + (id % 40),
    sizes: ['375 ml', '750 ml', '1.5 l'],
    quantity: 1,
  }))
  const Page = () => (
    <ul>
      {products.map(product => (
        <Tile key={product.id} product={product} />
      ))}
    </ul>
  )
  return measureRedraw(Page, round => {
    products[(round * 7) % products.length]!.quantity++
  })
}

/**
 * Changes a page many times, and draws it after each change in both ways: with `redraw()`, and with Preact
 * alone.
 */
export async function measureRedraw(
  Page: ComponentType,
  change: (round: number) => void,
): Promise<RedrawTimes> {
  const redrawnPage = document.body.appendChild(document.createElement('main'))
  const preactPage = document.body.appendChild(document.createElement('main'))
  const unmount = mount(Page, redrawnPage)
  const drawPlain = () => render(createElement(Page, null), preactPage)
  withoutPreactOptions(drawPlain)

  const redrawTimes: number[] = []
  const preactTimes: number[] = []
  for (let round = 0; round < ROUNDS; round++) {
    change(round)
    redrawTimes.push(await measureFrameMs(redraw))
    preactTimes.push(
      await measureFrameMs(() => requestAnimationFrame(() => withoutPreactOptions(drawPlain))),
    )
  }
  unmount()
  render(null, preactPage)
  return {
    withRedrawMs: averageAfterWarmUp(redrawTimes),
    withPreactMs: averageAfterWarmUp(preactTimes),
  }
}

/** Measures how long the work takes that `scheduleWork` adds to the next animation frame. */
export function measureFrameMs(scheduleWork: () => void): Promise<number> {
  return new Promise(resolve => {
    let began = 0
    requestAnimationFrame(() => {
      began = performance.now()
    })
    scheduleWork()
    requestAnimationFrame(() => resolve(performance.now() - began))
  })
}

/** Draws without our extensions of Preact, which are in its `options`. */
export function withoutPreactOptions(draw: () => void) {
  const hooks = { ...options }
  for (const name in hooks) Object.assign(options, { [name]: undefined })
  draw()
  Object.assign(options, hooks)
}

/**
 * The average time after the warm-up rounds. The fastest and the slowest quarter don't count, because other
 * work disturbs some frames.
 */
export function averageAfterWarmUp(times: number[]) {
  const warm = times.slice(WARM_UP_ROUNDS).sort((a, b) => a - b)
  const middle = warm.slice(warm.length >> 2, -(warm.length >> 2))
  return middle.reduce((sum, time) => sum + time, 0) / middle.length
}
