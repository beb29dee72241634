// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { CartMail } from './cart-mail'

test('what is put in while the cart is loading comes there, once and in order', () => {
  const heard: string[] = []
  const start = () => ({ postMessage: ({ data }: { data: string }) => heard.push(data) })
  const frame = { contentWindow: start() }
  const mail = new CartMail(frame as never)
  const waits = (name: string, data: string) =>
    mail.takes({ type: `pellmora:${name}_request`, data })

  // This name isn't in the list of requests that may wait, so `takes` returns false even though
  // nobody listens yet.
  expect(waits('Cart_setColorScheme', 'for a page that has just said that it is there')).toBe(false)
  expect(waits('Cart_loadFromRemote', 'what she left')).toBe(true)
  expect(waits('Cart_addToCart', 'rosé')).toBe(true)
  expect(waits('Cart_dispatchAction', 'cider')).toBe(true)
  mail.deliver()
  expect(heard).toEqual(['what she left', 'rosé', 'cider'])
  expect(waits('Cart_addToCart', 'for the listening page')).toBe(false)

  // A new window object stands for a frame that was moved. It no longer equals the window of the
  // last delivery, so requests wait again, and the next delivery puts the remembered load request
  // before them.
  frame.contentWindow = start()
  expect(waits('Cart_addToCart', 'after a move')).toBe(true)
  mail.deliver()
  expect(heard.slice(3)).toEqual(['what she left', 'after a move'])
})
