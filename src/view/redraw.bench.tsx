import { Component, type ComponentType, createElement, options, render } from 'preact'
import { mount, refresh } from './refresh'

interface Product {
  id: number
  name: string
  price: number
  sizes: string[]
  quantity: number
}

const ROUNDS = 150
/** The browser still compiles what it runs in the first ones. */
const WARM_UP = 50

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

export interface RedrawTimes {
  refreshed: number
  plain: number
}

/** A page of 500 product tiles, with one quantity changed each time. */
export function timeTiles(): Promise<RedrawTimes> {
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
  return timeRedraw(Page, round => {
    products[(round * 7) % products.length]!.quantity++
  })
}

/**
 * Draws a page again and again, after a change each time: through this room's refresh, and by Preact
 * alone. Answers the usual milliseconds of one redraw of each.
 */
export async function timeRedraw(
  Page: ComponentType,
  change: (round: number) => void,
): Promise<RedrawTimes> {
  const ours = document.body.appendChild(document.createElement('main'))
  const preacts = document.body.appendChild(document.createElement('main'))
  const takeOff = mount(Page, ours)
  const drawPlain = () => render(createElement(Page, null), preacts)
  withoutHooks(drawPlain)

  const times = { refreshed: [] as number[], plain: [] as number[] }
  for (let round = 0; round < ROUNDS; round++) {
    change(round)
    times.refreshed.push(await timeFrame(refresh))
    times.plain.push(await timeFrame(() => requestAnimationFrame(() => withoutHooks(drawPlain))))
  }
  takeOff()
  render(null, preacts)
  return { refreshed: mean(times.refreshed), plain: mean(times.plain) }
}

/** How long a frame's work takes, whoever asks for it. */
export function timeFrame(ask: () => void): Promise<number> {
  return new Promise(resolve => {
    let began = 0
    requestAnimationFrame(() => {
      began = performance.now()
    })
    ask()
    requestAnimationFrame(() => resolve(performance.now() - began))
  })
}

/** Both draw with the same copy of Preact; this room's additions to it are out of the way here. */
export function withoutHooks(draw: () => void) {
  const hooks = { ...options }
  for (const name in hooks) Object.assign(options, { [name]: undefined })
  draw()
  Object.assign(options, hooks)
}

/** Of the middle half: browsers tell a frame's time only roughly, and some frames are disturbed. */
export function mean(times: number[]) {
  const warm = times.slice(WARM_UP).sort((a, b) => a - b)
  const middle = warm.slice(warm.length >> 2, -(warm.length >> 2))
  return middle.reduce((sum, time) => sum + time, 0) / middle.length
}
