// @vitest-environment jsdom
import { Component } from 'preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { announceChange } from '../tools/changes'
import { mount, refresh } from './refresh'
import { runLater } from './run-later'

let page: HTMLElement
/**
 * Each `show` puts the function for its own view here. A test that shows two views would leave the
 * first one mounted.
 */
let takeOff = () => {}
/**
 * Has to be called after `refresh`: its callback then comes second in the same frame, when the
 * views are drawn.
 */
const nextFrame = () => new Promise(requestAnimationFrame)

function show(view: Parameters<typeof mount>[0]) {
  page = document.createElement('main')
  takeOff = mount(view, page)
  return page
}

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

afterEach(() => {
  // `roots` belongs to the module, not to a test, so a view that stays in it would be drawn by
  // later refreshes, too.
  takeOff()
  vi.restoreAllMocks()
})

test('a view follows the state after events, answers and timers, once a frame', async () => {
  const cart = { items: 0 }
  const view = vi.fn(() => (
    <button type="button" onClick={() => cart.items++}>
      {cart.items}
    </button>
  ))
  show(view)
  expect(page.textContent).toBe('0')

  page.querySelector('button')?.click()
  page.querySelector('button')?.click()
  announceChange()
  expect(view).toHaveBeenCalledTimes(1)
  await nextFrame()
  expect(page.textContent).toBe('2')
  // One drawing for two clicks and an announcement: `pending` is reset only when the frame runs,
  // and the view then reads the final state, 2.
  expect(view).toHaveBeenCalledTimes(2)

  const callOff = runLater(0, () => (cart.items = 99))
  runLater(1, () => (cart.items = 3))
  callOff()
  await vi.waitFor(() => expect(page.textContent).toBe('3'))

  takeOff()
  expect(page.textContent).toBe('')
  refresh()
  await nextFrame()
  // Still three, after the mount, the clicks and the timer: the refresh above finds no function
  // for this view in `roots`.
  expect(view).toHaveBeenCalledTimes(3)
})

test('a page that gets no frames is drawn all the same', async () => {
  // Returns a number like the real function, but drops the callback. What draws the page is the
  // 100 ms timer that `inNextFrame` starts as well.
  vi.spyOn(window, 'requestAnimationFrame').mockReturnValue(1)
  let store = 'closed'
  show(() => <p>{store}</p>)
  store = 'open'
  refresh()
  await vi.waitFor(() => expect(page.textContent).toBe('open'))
})

test('a failing component keeps what it showed, and the rest goes on', async () => {
  const wines: { name?: string; price?: number }[] = [
    { name: 'Rioja', price: 12 },
    {},
    { name: 'Barolo', price: 40 },
  ]
  class Row extends Component<{ wine: (typeof wines)[number] }> {
    /**
     * Belongs to the instance, and isn't computed again when the wine changes. This shows below
     * whether a row was kept or made anew.
     */
    initial = this.props.wine.name?.[0]
    override render() {
      return (
        <li>
          {this.initial} {this.props.wine.price?.toFixed()}
        </li>
      )
    }
  }
  const Name = ({ wine }: { wine: (typeof wines)[number] }) => <li>{wine.name!.toUpperCase()}</li>
  show(() => (
    <ul>
      {wines.map((wine, position) => [
        <Name key={`name ${position}`} wine={wine} />,
        <Row key={position} wine={wine} />,
      ])}
    </ul>
  ))
  const rows = () => [...page.querySelectorAll('li')].map(row => row.textContent)
  expect(rows()).toEqual(['RIOJA', 'R 12', ' ', 'BAROLO', 'B 40'])
  expect(console.error).toHaveBeenCalledTimes(1)

  wines[1] = { name: 'Cava', price: 9 }
  refresh()
  await nextFrame()
  // The name that had failed now appears, since each refresh tries it again. The row was never
  // replaced, and so has the new price but no initial.
  expect(rows()).toEqual(['RIOJA', 'R 12', 'CAVA', ' 9', 'BAROLO', 'B 40'])

  // The last one fails while others come and go around it.
  wines[2] = { price: 41 }
  wines.push({ name: 'Port', price: 20 })
  refresh()
  await nextFrame()
  // “BAROLO” is the last output of a name that now throws, while its row takes the new price, 41.
  // The Port below gets new components, and so its initial “P”.
  expect(rows()).toEqual(['RIOJA', 'R 12', 'CAVA', ' 9', 'BAROLO', 'B 41', 'PORT', 'P 20'])
})

test('a component that cannot even be made is made once its state is good', async () => {
  let club: { title: string } | undefined
  class Club extends Component {
    title = club!.title
    override render() {
      return <h1>{this.title}</h1>
    }
  }
  show(() => (
    <section>
      <Club />
      <p>Events</p>
    </section>
  ))
  // A failed constructor leaves no instance and no earlier output, so there is nothing to show for
  // the club, but its sibling is drawn.
  expect(page.textContent).toBe('Events')
  club = { title: 'Cellar Club' }
  refresh()
  await nextFrame()
  expect(page.textContent).toBe('Cellar ClubEvents')
})

test('a view whose elements were moved by a translator follows the state again', async () => {
  const cart = { items: 1 }
  show(() => (
    <p>
      {cart.items > 1 && <b>Your cart: </b>}
      {`${cart.items} in the cart`}
    </p>
  ))
  const text = page.querySelector('p')!.firstChild!
  const translated = document.createElement('font')
  // The view still holds the text node, which now sits in `<font>` instead of directly in `<p>`.
  // An update that uses it as a child of `<p>` can fail, and the refresh after that has to repair
  // the view.
  text.replaceWith(translated)
  translated.append(text)

  for (const items of [2, 3]) {
    cart.items = items
    refresh()
    await nextFrame()
  }
  expect(page.textContent).toBe('Your cart: 3 in the cart')
})
