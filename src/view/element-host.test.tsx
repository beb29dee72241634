// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { ElementHost } from './element-host'
import { mount, redraw } from './redraw'

const nextFrame = () => new Promise(requestAnimationFrame)

test('a page and a custom element on it follow each other’s changes', async () => {
  const wine = { name: 'Rioja', sizes: [{ price: 12 }] }
  let bought = ''
  const page = document.createElement('main')
  document.body.append(page)
  mount(
    () => (
      <>
        <ElementHost
          name="pm-elements.tile"
          inputs={{
            wine,
            styleGuide: { wide: true },
            onBuy: (size: string) => (bought += size),
            productUrl: undefined,
          }}
          events={{ liked: (name: string) => (bought += ` and liked ${name}`) }}
        />
        <p>{bought}</p>
      </>
    ),
    page,
  )

  expect(page.querySelector('pm-elements\\.tile')).toHaveProperty('productUrl', undefined)

  const received: [name: string, value: unknown][] = []
  // Plays a script that loads late: its constructor collects the inputs that were set before, then
  // records when one of these three is set again.
  class Tile extends HTMLElement {
    constructor() {
      super()
      for (const name of ['wine', 'styleGuide', 'onBuy']) {
        const value = Reflect.get(this, name)
        Reflect.deleteProperty(this, name)
        received.push([name, value])
        Object.defineProperty(this, name, { set: value => received.push([name, value]) })
      }
    }
    connectedCallback() {
      this.textContent = 'drawn by itself'
    }
  }
  // This upgrades the element that is already in the document, which is why `page` was added to
  // the body.
  customElements.define('pm-elements.tile', Tile)
  expect(received).toEqual([
    ['wine', wine],
    ['styleGuide', { wide: true }],
    ['onBuy', expect.any(Function)],
  ])

  // The view makes a new `styleGuide` and a new `onBuy` here. But the content is the same and
  // `callbackOf` returns its first function, so nothing is sent.
  redraw()
  await nextFrame()
  expect(received).toHaveLength(3)
  // Both prices change `wine` in place. At 13 the value sent last is `wine` itself, so a shallow
  // copy goes out. At 14 it is that copy, so `wine` goes out again.
  for (const price of [13, 14]) {
    const before = received[received.length - 1]?.[1]
    wine.sizes[0]!.price = price
    redraw()
    await nextFrame()
    expect(received[received.length - 1]).toEqual(['wine', { name: 'Rioja', sizes: [{ price }] }])
    expect(received[received.length - 1]?.[1]).not.toBe(before)
  }
  expect(received).toHaveLength(5)

  // The element got this function before the redraws, yet it calls the view's newest `onBuy`. It
  // also asks for the redraw, so the test doesn't.
  const onBuy = received[2]?.[1] as (size: string) => void
  onBuy('750 ml')
  await nextFrame()
  expect(page.textContent).toBe('drawn by itself750 ml')
  const element = page.querySelector('pm-elements\\.tile')
  element?.dispatchEvent(new CustomEvent('liked', { detail: 'Rioja' }))
  await nextFrame()
  expect(page.textContent).toBe('drawn by itself750 ml and liked Rioja')
})

test('another element can take the place of a custom element', async () => {
  const page = document.createElement('main')
  let isSoldOut = true
  // The name is also the key. Without it, the same `HostedElement` would stay, with the element
  // that it created for the reminder.
  mount(() => <ElementHost name={isSoldOut ? 'pm-elements.reminder' : 'pm-elements.buy'} />, page)
  isSoldOut = false
  redraw()
  await nextFrame()
  expect(page.innerHTML).toContain('<pm-elements.buy>')
  expect(page.innerHTML).not.toContain('reminder')
})
