// @vitest-environment jsdom
import { Component } from 'preact'
import { afterEach, expect, test, vi } from 'vitest'
import { lazyView } from '../pieces/lazy-view'
import { ElementHost } from '../view/element-host'
import { Outlet } from '../view/outlet'
import { mount, redraw } from '../view/redraw'
import { Router } from '../view/router'
import { checkedElementSpec, defineElement } from './define-element'

interface ShelfProps {
  wineColor?: string
  bottles?: string[]
  choose?(bottle: string): void
}

/**
 * Each new view takes the next number and shows it, so a changed number in the text reveals that a
 * view was created anew.
 */
let shelfCount = 0

class Shelf extends Component<ShelfProps> {
  private readonly shelfNumber = ++shelfCount

  /**
   * Takes the first bottle. The rest goes into `this.props` before the event, so a listener that
   * reads the element already gets the shorter list.
   */
  private take() {
    const [taken = '', ...left] = this.props.bottles ?? []
    this.props.bottles = left
    this.props.choose?.(taken)
  }

  render({ wineColor, bottles = [] }: ShelfProps) {
    return (
      <button type="button" onClick={() => this.take()}>
        {`${this.shelfNumber}: ${wineColor} ${bottles}`}
      </button>
    )
  }
}

const SHELF_SPEC = checkedElementSpec<ShelfProps>({
  name: 'pm-elements.shelf',
  view: Shelf,
  inputs: ['wineColor', 'bottles'],
  defaults: { wineColor: 'red', bottles: [] },
  events: ['choose'],
})

type ShelfElement = HTMLElement & ShelfProps
/**
 * Replaces the whole body, so an element from an earlier call is removed from the page but can
 * still be read.
 */
const setPageContent = (markup = '<pm-elements.shelf></pm-elements.shelf>') => {
  document.body.innerHTML = markup
  return document.body.firstElementChild as ShelfElement
}
/**
 * A changed input doesn't show at once, so tests wait for a frame before they read the text.
 */
const nextFrame = () => new Promise(resolve => requestAnimationFrame(resolve))

afterEach(() => document.body.replaceChildren())

// Must run first: a custom element can't be undefined again, and the later tests use the
// definition made here.
test('inputs that a page has set before the element is defined are used', () => {
  const early = setPageContent('<pm-elements.shelf wine-color="red"></pm-elements.shelf>')
  early.bottles = ['Barolo']
  defineElement(SHELF_SPEC)
  // The second call must return early, because the browser's registry throws for a name that is
  // taken.
  defineElement(SHELF_SPEC)
  expect(early.textContent).toContain('red Barolo')
  expect(early.wineColor).toBe('red')
  // An own property left behind would hide the getter and setter on the prototype.
  expect(Object.hasOwn(early, 'bottles')).toBe(false)
})

test('the buttons of an element do not belong to a form around the whole page', () => {
  // A field with this name replaces the list `form.elements`, so our code must not rely on that list.
  setPageContent('<form><input name="elements"><pm-elements.shelf></pm-elements.shelf></form>')
  expect(document.querySelector<HTMLButtonElement>('form button')!.form).toBe(null)
})

test('a tap uses the value that the page has just set, even if it does not show yet', async () => {
  const placed = setPageContent()
  const chosen = vi.fn()
  placed.addEventListener('choose', event => chosen((event as CustomEvent).detail))
  // Also listens on the body: the single call expected below proves that the event doesn't bubble.
  document.body.addEventListener('choose', chosen)

  placed.bottles = ['Chablis']
  expect(placed.textContent).not.toContain('Chablis')
  placed.querySelector('button')?.click()
  expect(chosen.mock.calls).toEqual([['Chablis']])
  // The tap has emptied the list, so the page sets the same bottle again, and it must show.
  placed.bottles = ['Chablis']
  await nextFrame()
  expect(placed.textContent).toContain('Chablis')
  placed.setAttribute('wine-color', 'white')
  await nextFrame()
  expect(placed.textContent).toContain('white Chablis')
  // If the null stayed, the text would end in "white ,Cava".
  Object.assign(placed, { bottles: [null, 'Cava'] })
  await nextFrame()
  expect(placed.textContent).toMatch(/white Cava$/)
  // Both null and undefined bring back the defaults: an empty list and red.
  Object.assign(placed, { bottles: null, wineColor: undefined })
  await nextFrame()
  expect(placed.textContent).toMatch(/red $/)
  expect(placed.wineColor).toBe('red')
})

test('empty entries at any depth reach no view, and the page’s own record stays as it is', () => {
  const placed = setPageContent() as unknown as { bottles: unknown }
  const given: Record<string, unknown> = { sizes: [null, { badges: [undefined, 'Organic'] }] }
  // A record that contains itself would make the cleaning recurse forever if it didn't stop at
  // outer values.
  given.itself = given
  placed.bottles = given
  expect(placed.bottles).toMatchObject({ sizes: [{ badges: ['Organic'] }] })
  expect(given.sizes).toHaveLength(2)
  // Only empty entries of lists are removed. The null here is a record's field, so nothing changes
  // and the page gets back the very same object.
  const complete = { sizes: [{ badges: ['Organic'], vintage: null }] }
  placed.bottles = complete
  expect(placed.bottles).toBe(complete)
})

test('a page that changes one element’s default list does not change other elements', () => {
  const [one, other] = [setPageContent(), setPageContent()]
  one.bottles!.push('Cava')
  // The third element is created after the push, which shows that the defaults in the spec are
  // unchanged too.
  expect([one.bottles, other.bottles, setPageContent().bottles]).toEqual([['Cava'], [], []])
})

test('a page can read and undo the shopper’s change of an input', async () => {
  const placed = setPageContent()
  placed.bottles = ['Rioja', 'Cava']
  await nextFrame()
  placed.querySelector('button')?.click()
  // This works only because the view writes the shorter list into the props that the element
  // reads.
  expect(placed.bottles).toEqual(['Cava'])
  await nextFrame()
  expect(placed.textContent).toContain('Cava')
  placed.bottles = ['Rioja']
  await nextFrame()
  expect(placed.textContent).toContain('Rioja')
})

test('the shopper’s changes stay when the page moves or removes the element', async () => {
  const placed = setPageContent('<pm-elements.shelf>One moment</pm-elements.shelf>')
  placed.bottles = ['Rioja', 'Cava']
  placed.querySelector('button')?.click()
  await nextFrame()
  const before = placed.textContent
  document.body.prepend(placed)
  // Longer than the element's removal delay, so a removal timer that was still running would have
  // fired.
  await new Promise(resolve => setTimeout(resolve, 30))
  // The same text includes the same shelf number, so the view itself survived the move.
  expect(placed.textContent).toBe(before)

  placed.remove()
  await new Promise(resolve => setTimeout(resolve, 30))
  expect(placed.textContent).toBe('')
  document.body.append(placed)
  // A new number shows that the view was created again, while the saved inputs still hold only
  // Cava.
  expect(placed.textContent).not.toBe(before)
  expect(placed.textContent).toMatch(/^\d+: red Cava$/)
})

test('a lazy view gets the inputs that were set before it loaded', async () => {
  let arrive!: (view: typeof Shelf) => void
  const view = lazyView<ShelfProps>(
    () =>
      new Promise(resolve => {
        // Keeps the promise open, so the test decides when the view arrives.
        arrive = resolve
      }),
  )
  defineElement(
    checkedElementSpec({ name: 'pm-elements.late', view, inputs: ['wineColor', 'bottles'] }),
  )
  const placed = setPageContent('<pm-elements.late wine-color="red"></pm-elements.late>')
  await nextFrame()
  placed.bottles = ['Rioja', 'Cava']
  arrive(Shelf)
  await expect.poll(() => placed.textContent).toContain('red Rioja,Cava')
  placed.querySelector('button')?.click()
  // Fails if the loaded view is drawn inside the wrapper, since the change would then stay in
  // props that the element can't see.
  expect(placed.bottles).toEqual(['Cava'])
})

test('an element in a screen that was left is drawn again when the screen shows, before the shopper sees it', async () => {
  let customer = 'June'
  const Greeting = vi.fn(() => <p>Hello {customer}</p>)
  defineElement(checkedElementSpec({ name: 'pm-elements.greeting', view: Greeting, inputs: [] }))
  const router = new Router<{ account: object; cart: object }>(
    {
      account: { url: '/account', view: () => <ElementHost name="pm-elements.greeting" /> },
      cart: { url: '/cart', view: () => 'Cart' },
    },
    { maxHiddenScreens: 1 },
  )
  const unmount = mount(() => <Outlet router={router} />, document.body)
  await router.go('account')
  await nextFrame()
  await router.go('cart')
  await nextFrame()
  // The first child is the account screen, kept hidden in the document because the router may hold
  // one hidden screen.
  const [screen] = document.body.children as unknown as HTMLElement[]
  expect([screen!.hidden, screen!.textContent]).toEqual([true, 'Hello June'])

  // Forgets the earlier calls, so the next check counts only draws made while the screen is
  // hidden.
  Greeting.mockClear()
  customer = 'Ada'
  redraw()
  await nextFrame()
  expect(Greeting).not.toHaveBeenCalled()

  await router.go('account')
  await nextFrame()
  expect([screen!.hidden, screen!.textContent]).toEqual([false, 'Hello Ada'])
  unmount()
})
