// @vitest-environment jsdom
import { Component } from 'preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { announceChange } from '../tools/changes'
import { mount, redraw, redrawElement } from './redraw'
import { runLater } from './run-later'

let page: HTMLElement
/**
 * Does nothing until `show` replaces it, so that `afterEach` can call it even if a test failed
 * before it showed a view.
 */
let unmount = () => {}
/**
 * Callbacks for a frame run in the order in which they were requested. So the page is already
 * drawn when this promise resolves, provided that `redraw` was called first.
 */
const nextFrame = () => new Promise(requestAnimationFrame)

function show(view: Parameters<typeof mount>[0]) {
  page = document.createElement('main')
  unmount = mount(view, page)
  return page
}

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

afterEach(() => {
  // The set of mounted views outlives a test, and a view left in it would be drawn again during
  // the next one. A second call, as after the first test, finds nothing more to remove.
  unmount()
  vi.restoreAllMocks()
})

test('a view is drawn again after events, announced changes and timers, at most once a frame', async () => {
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
  // The clicks and the announcement ask for a redraw each, but while the first request is pending,
  // the others return early.
  expect(view).toHaveBeenCalledTimes(1)
  await nextFrame()
  expect(page.textContent).toBe('2')
  expect(view).toHaveBeenCalledTimes(2)

  const cancel = runLater(0, () => (cart.items = 99))
  runLater(1, () => (cart.items = 3))
  cancel()
  await vi.waitFor(() => expect(page.textContent).toBe('3'))

  unmount()
  expect(page.textContent).toBe('')
  redraw()
  await nextFrame()
  // The three drawings are the first one, the one after the clicks and the one after the timer.
  // The last `redraw()` adds none, because unmounting took the view out of the set.
  expect(view).toHaveBeenCalledTimes(3)
})

test('a view out of sight is drawn later than the others, but before the shopper has scrolled to it', async () => {
  const tile = document.createElement('div')
  const report = { sight: (_isIntersecting: boolean) => {} }
  class FakeObserver {
    constructor(callback: (entries: object[]) => void) {
      // Lets the test report what a browser would. The height has to be above 0: an element
      // without height counts as in sight, and would be drawn with the others.
      report.sight = isIntersecting =>
        callback([{ target: tile, isIntersecting, boundingClientRect: { height: 300 } }])
    }
    observe() {}
    unobserve() {}
  }
  vi.stubGlobal('IntersectionObserver', FakeObserver)
  let bottles = 1
  // The observer is created when the first view that waits out of sight is mounted, and is then
  // kept. So the stub has to be there for this call, and can go right after it.
  const removeTile = mount(() => <p>{bottles}</p>, tile, true)
  vi.unstubAllGlobals()
  show(() => <p>{bottles}</p>)
  const change = async (count: number) => {
    bottles = count
    redraw()
    await nextFrame()
    return [page.textContent, tile.textContent]
  }

  expect(await change(2)).toEqual(['2', '2'])
  report.sight(false)
  expect(await change(3)).toEqual(['3', '2'])
  // The tile follows after a pause of 200 ms, so one frame isn't enough here.
  await vi.waitFor(() => expect(tile.textContent).toBe('3'))
  expect(await change(4)).toEqual(['4', '3'])
  report.sight(true)
  // The report itself draws an outdated view that comes into sight, so no frame has to pass.
  expect(tile.textContent).toBe('4')

  // A change by a merchant's script is drawn at once, even out of sight.
  report.sight(false)
  bottles = 5
  redrawElement(tile)
  await nextFrame()
  expect(tile.textContent).toBe('5')
  removeTile()
})

test('a page shows the current time when the shopper comes back to it', async () => {
  let store = 'open'
  show(() => <p>{store}</p>)
  // No event in the view and no announcement tells of this change: the drawing has to come from
  // the listener for `visibilitychange`.
  store = 'closed'
  document.dispatchEvent(new Event('visibilitychange'))
  await nextFrame()
  expect(page.textContent).toBe('closed')
})

test('a field that a program fills in without an “input” event counts as filled in', () => {
  const typed: string[] = []
  show(() => <input type="date" onInput={event => typed.push(event.currentTarget.value)} />)
  const field = page.querySelector('input')!
  field.value = '1988-05-04'
  field.dispatchEvent(new Event('change', { bubbles: true }))
  expect(typed).toEqual(['1988-05-04'])
})

test('a page in a background tab is drawn, although it gets no animation frames', async () => {
  vi.spyOn(window, 'requestAnimationFrame').mockReturnValue(1)
  let store = 'closed'
  show(() => <p>{store}</p>)
  store = 'open'
  redraw()
  // The mocked function never runs its callback, so `nextFrame` would wait forever. The view is
  // drawn by the timer of `inNextFrame`, after 100 ms.
  await vi.waitFor(() => expect(page.textContent).toBe('open'))
})

test('a component that throws doesn’t keep other components from being drawn', async () => {
  const wines: { name?: string; price?: number }[] = [
    { name: 'Rioja', price: 12 },
    {},
    { name: 'Barolo', price: 40 },
  ]
  class Row extends Component<{ wine: (typeof wines)[number] }> {
    /**
     * Set once, when the row is constructed. So the row that began with an empty wine shows “ 9”
     * for the Cava, without a “C”: it is still the same instance.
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
  // Five items instead of six: the name of the empty wine threw at its first drawing, and has no
  // earlier output to show. Its row only lacks values, and shows the space between them.
  expect(rows()).toEqual(['RIOJA', 'R 12', ' ', 'BAROLO', 'B 40'])
  expect(console.error).toHaveBeenCalledTimes(1)

  wines[1] = { name: 'Cava', price: 9 }
  redraw()
  await nextFrame()
  expect(rows()).toEqual(['RIOJA', 'R 12', 'CAVA', ' 9', 'BAROLO', 'B 40'])

  // The third wine now has no name, so its name can't be drawn. The new wine below it must still appear.
  wines[2] = { price: 41 }
  wines.push({ name: 'Port', price: 20 })
  redraw()
  await nextFrame()
  expect(rows()).toEqual(['RIOJA', 'R 12', 'CAVA', ' 9', 'BAROLO', 'B 41', 'PORT', 'P 20'])
})

test('a component whose constructor threw is drawn once its data is there', async () => {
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
  // The constructor throws before there is a `render` method to wrap, so this failure takes the
  // other way, through the `__e` hook.
  expect(page.textContent).toBe('Events')
  club = { title: 'Cellar Club' }
  redraw()
  await nextFrame()
  expect(page.textContent).toBe('Cellar ClubEvents')
})

test('a view whose elements were moved by a translator is drawn correctly again', async () => {
  const cart = { items: 1 }
  show(() => (
    <p>
      {cart.items > 1 && <b>Your cart: </b>}
      {`${cart.items} in the cart`}
    </p>
  ))
  const text = page.querySelector('p')!.firstChild!
  const translated = document.createElement('font')
  text.replaceWith(translated)
  translated.append(text)

  for (const items of [2, 3]) {
    cart.items = items
    redraw()
    await nextFrame()
  }
  // At 2, `<b>` has to go before a text that is no longer a child of `<p>`, and the DOM refuses
  // such an insertion. Failed elements are built anew at the redraw after the failure, so the text
  // is checked only after 3.
  expect(page.textContent).toBe('Your cart: 3 in the cart')
})
