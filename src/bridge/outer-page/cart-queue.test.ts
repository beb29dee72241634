// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { CartCallQueue } from './cart-queue'

// The first delivery sends the stored cart's request only from the waiting calls. Only a later
// delivery, when an earlier window is known, adds the remembered request in front, so it never
// arrives twice in one page.
test('what a shopper does while the cart’s frame is loading reaches the cart once', () => {
  const received: string[] = []
  const newWindow = () => ({ postMessage: ({ data }: { data: string }) => received.push(data) })
  const frame = { contentWindow: newWindow() }
  const queue = new CartCallQueue(frame as never)
  const keeps = (name: string, data: string) =>
    queue.takes({ type: `pellmora:${name}_request`, data })

  expect(keeps('Cart_setColorScheme', 'not a request for the cart’s page')).toBe(false)
  expect(keeps('Cart_loadFromRemote', 'stored cart')).toBe(true)
  expect(keeps('Cart_addToCart', 'rosé')).toBe(true)
  expect(keeps('Cart_dispatchAction', 'cider')).toBe(true)
  expect(keeps('Cart_wineClubCheckout', 'club')).toBe(true)
  queue.deliver()
  expect(received).toEqual(['stored cart', 'rosé', 'cider', 'club'])
  expect(keeps('Cart_addToCart', 'for the listening page')).toBe(false)

  // Replacing `contentWindow` is all that `takes` notices of a move: it compares the window at
  // each call, so no event has to tell the queue.
  frame.contentWindow = newWindow()
  expect(keeps('Cart_addToCart', 'after a move')).toBe(true)
  queue.deliver()
  expect(received.slice(4)).toEqual(['stored cart', 'after a move'])
})
