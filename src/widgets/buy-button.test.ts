// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from 'vitest'
import { BaseWidget } from './base-widget'
import { BuyButton } from './buy-button'
import { CartButton } from './cart-button'
import { MenuButton } from './menu-button'

/**
 * The selector finds the first element with this id, so the head must be emptied between two
 * buttons if the event is to reach the second one's style sheet.
 */
const sendStyleSheetEvent = (event: string) =>
  document.querySelector('#pellmora-stylesheet')!.dispatchEvent(new Event(event))

const sendMouseEvent = (type: string, target: EventTarget, clientX = 9) =>
  target.dispatchEvent(
    new MouseEvent(type, { clientX, clientY: 9, bubbles: true, cancelable: true }),
  )

/**
 * Builds a plain event and attaches `touches` by hand. Returns it so that a test can check
 * `defaultPrevented`.
 */
function sendTouchEvent(type: string, target: EventTarget, clientX: number) {
  const event = new Event(type, { bubbles: true, cancelable: true })
  target.dispatchEvent(Object.assign(event, { touches: [{ clientX, clientY: 9 }] }))
  return event
}

// Removes elements only: the listeners that earlier buttons put on `document` and `window` remain.
beforeEach(() => {
  document.head.replaceChildren()
  document.body.replaceChildren()
})

test.each(['load', 'error'])(
  'a button gets into the page after the “%s” event of its style sheet',
  event => {
    const { button } = new BuyButton(document.body)
    expect(button.isConnected).toBe(false)
    sendStyleSheetEvent(event)
    expect(button.parentElement).toBe(document.body)
  },
)

/** The style sheet's "load" event makes the button add itself to the page. */
function loadWithClickListener(buyButton: BuyButton) {
  sendStyleSheetEvent('load')
  const onClick = vi.fn()
  buyButton.onClick(onClick)
  return { buyButton, button: buyButton.button, onClick }
}

const createMenuButton = () =>
  new MenuButton(document.body, {
    button_key: 'eventsButton',
    button_id: 'events',
    icon_id: 'icon',
  })

/**
 * Each row has a name, the expected number of clicks and the gesture. The first two fill the
 * test's title.
 */
const GESTURES: [string, number, (button: HTMLElement) => void][] = [
  [
    'a mouse’s click',
    1,
    button => ['mousedown', 'mouseup', 'click'].map(type => sendMouseEvent(type, button)),
  ],
  [
    'a mouse that moves by one pixel',
    0,
    button => {
      sendMouseEvent('mousedown', button)
      // The press saved x = 9 and this move makes it 10, so `gotDragged()` is true and the release
      // is no click.
      sendMouseEvent('mousemove', button, 10)
      sendMouseEvent('mouseup', button, 10)
    },
  ],
  [
    'a press that begins or ends outside the button',
    0,
    button => {
      sendMouseEvent('mousedown', button)
      // The listener on `window` ends the press here, so the next `mouseup` finds `buttonDown`
      // false and does nothing.
      sendMouseEvent('mouseup', document.body)
      sendMouseEvent('mouseup', button)
    },
  ],
  [
    'a finger that moves a little',
    1,
    button => {
      sendTouchEvent('touchstart', button, 100)
      // 4 px is below `MAX_TAP_MOVEMENT`, so the event stops at the button and `mouseCoords` stays
      // as it was at the press.
      sendTouchEvent('touchmove', button, 104)
      // Otherwise a browser would also send a mouse's click.
      expect(sendTouchEvent('touchend', button, 104).defaultPrevented).toBe(true)
    },
  ],
  [
    'a finger that drags',
    0,
    button => {
      sendTouchEvent('touchstart', button, 100)
      // 40 px starts a drag. The event goes on to `document`, where `onMove` saves the new
      // position.
      expect(sendTouchEvent('touchmove', button, 140).defaultPrevented).toBe(true)
      sendTouchEvent('touchend', button, 140)
    },
  ],
  ['a screen reader’s click', 1, button => button.click()],
  [
    'Enter and Space',
    2,
    button => {
      for (const key of ['Enter', ' ', 'a'])
        button.dispatchEvent(new KeyboardEvent('keydown', { key, cancelable: true }))
    },
  ],
]

test.each(GESTURES)('%s: %i clicks', (_, times, gesture) => {
  for (const create of [() => new BuyButton(document.body), createMenuButton]) {
    document.head.replaceChildren()
    const { buyButton, button, onClick } = loadWithClickListener(create())
    // A press copies `mouseCoords`, not its own event's position, so the pointer must be at (9, 9)
    // beforehand.
    sendMouseEvent('mousemove', document.body)
    gesture(button)
    expect(onClick).toHaveBeenCalledTimes(times)
    // Gives '' only if both flags are false and the body has lost its `unselectable` class.
    expect(buyButton.buttonDown || buyButton.dragging || document.body.className).toBe('')
  }
})

test('a floating button can be dragged, a menu button can’t', () => {
  const free = loadWithClickListener(new BuyButton(document.body)).button
  document.head.replaceChildren()
  const still = loadWithClickListener(createMenuButton()).button
  for (const button of [free, still]) {
    sendMouseEvent('mousemove', button)
    sendMouseEvent('mousedown', button)
    // Browsers also send this event without a move, when something changes under the pointer.
    sendMouseEvent('mousemove', button)
    expect(button.style.left).toBe('')
    sendMouseEvent('mousemove', button, 40)
    // The pointer has left the button, but the drag goes on because moves are heard on `document`.
    sendMouseEvent('mousemove', document.body, 50)
    sendMouseEvent('mouseup', button, 50)
    sendMouseEvent('mousemove', document.body, 90)
  }
  // jsdom does no layout, so `offsetWidth` is 0 and the left edge equals the pointer's x. The move
  // to 90 came after the release and changes nothing.
  expect([free.style.left, still.style.left]).toEqual(['50px', ''])
})

test('the cart’s button appears with the number of bottles', () => {
  const cart = new CartButton(document.body)
  cart.hide()
  cart.cartContentChanged({
    products: [
      { id: '1', quantity: 2 },
      { id: '2', quantity: 1 },
    ],
  })
  const badge = cart.button.querySelector('.badge')!
  expect([badge.textContent, badge.className, cart.is_shown()]).toEqual(['3', 'badge', true])
  // Without products the count is 0: the badge hides, but the button stays.
  cart.cartContentChanged({})
  expect([badge.className, cart.is_shown()]).toEqual(['badge hide', true])

  cart.hide()
  cart.listenToCartChanges(false)
  cart.cartContentChanged({ products: [{ id: '1', quantity: 2 }] })
  expect([badge.className, cart.is_shown()]).toEqual(['badge hide', false])
})

test('a button’s text can be read on the store’s colour', () => {
  const before = new BuyButton(document.body)
  const setColor = (pm_yellow?: string) => BaseWidget.setColorScheme({ pm_yellow } as never)
  // Must reach a button that already exists, while the one made next reads the scheme in its
  // constructor.
  setColor('#f2c14e')
  const after = new CartButton(document.body)
  for (const { button } of [before, after])
    expect([button.style.background, button.style.color]).toEqual([
      'rgb(242, 193, 78)',
      'rgb(0, 0, 0)',
    ])
  // A scheme without this colour leaves the earlier background in place.
  setColor()
  expect(before.button.style.background).toBe('rgb(242, 193, 78)')
})
