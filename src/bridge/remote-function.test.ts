// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { pellmoraWidget } from './pellmora-widget'
import { call, defineForwarder, register, registerMerchantFunction } from './remote-function'

/**
 * Tests calls between windows inside one jsdom window, which is caller and answerer at once:
 * `register` installs a handler, and `call` posts a request that comes back to it as a message.
 * The tests share state, because handlers stay registered and `pellmoraWidget.iframes` is one
 * list. A test that adds a frame must therefore take it out again, as the last test expects an
 * empty list.
 */
class OutOfStockError extends Error {
  override name = 'OutOfStockError'
}

test('the caller gets a copy of the handler’s answer', async () => {
  const content = { products: [{ id: 'p1', quantity: 2 }] }
  register('Cart_getCartContent', async () => content)
  const answer = await call('Cart_getCartContent')
  expect(answer).toEqual(content)
  expect(answer).not.toBe(content)
})

test('an error in an async function reaches the caller, and an error in any other function is only logged', async () => {
  register('Cart_addToCart', async () => {
    throw new OutOfStockError('Only 2 left')
  })
  await expect(call('Cart_addToCart', { id: 'p1' })).rejects.toEqual({
    name: 'OutOfStockError',
    message: 'Only 2 left',
  })

  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  const fault = new Error('no key')
  // Without `async`, the throw happens before there is a promise, so `register` logs it and still
  // answers, with undefined.
  register('initInner', () => {
    throw fault
  })
  await expect(call('initInner', { api_key: '' })).resolves.toBeUndefined()
  expect(logged).toHaveBeenCalledWith("pellmora-widget: An error was raised in 'initInner':", fault)
})

test('calls don’t get each other’s answers', async () => {
  // Call 'a' takes 30 ms and 'b' 5 ms, so 'b' is answered first and only the request ids keep the
  // answers apart. The 1 ms is left for 'c'.
  const delays = [30, 5, 1]
  register('Storage_dispatchAction', async ({ action_params }) => {
    await new Promise(resolve => setTimeout(resolve, delays.shift()))
    return action_params.key
  })
  const fetch = (key: string) =>
    call('Storage_dispatchAction', { action_name: 'fetch', action_params: { key } })
  expect(await Promise.all([fetch('a'), fetch('b')])).toEqual(['a', 'b'])

  // The earlier handler also gets 'c' but waits 1 ms. This one answers first, and the first answer
  // removes the call's listeners.
  register('Storage_dispatchAction', async () => 'quicker')
  expect(await fetch('c')).toBe('quicker')
})

test('when a page calls itself, its frames get no message', async () => {
  const frame = { postMessage: vi.fn() } as unknown as Window
  pellmoraWidget.iframes.push(frame)
  register('Cart_isEmpty', async () => true)
  expect(await call('Cart_isEmpty', undefined, true)).toBe(true)
  expect(frame.postMessage).not.toHaveBeenCalled()
  pellmoraWidget.iframes.pop()
})

test('our frames can call a merchant’s function that refuses the parent window', async () => {
  const { contentWindow: frame } = document.body.appendChild(document.createElement('iframe'))
  pellmoraWidget.iframes.push(frame!)
  const received: string[] = []
  register('SDK_setClientOrigin', async key => void received.push(`page ${key}`), true)
  registerMerchantFunction(
    'SDK_setClientOrigin',
    async key => void received.push(`merchant ${key}`),
    true,
  )
  const data = {
    type: 'pellmora:SDK_setClientOrigin_request',
    data: { request_id: '1', inner_data: 'a' },
  }
  // With the frame as `source`, the handler registered with `true` refuses 'a', while the
  // merchant's accepts it because the frame isn't `window.parent`.
  dispatchEvent(new MessageEvent('message', { data, source: frame, origin: location.origin }))
  // Both handlers take 'b', since neither setting refuses calls from the window itself.
  await call('SDK_setClientOrigin', 'b', true)
  expect(received).toEqual(['merchant a', 'page b', 'merchant b'])
  pellmoraWidget.iframes.pop()
})

test('a page without frames doesn’t pass a call on to itself endlessly', async () => {
  const handled = vi.fn()
  defineForwarder('Cart_cartContentChanged')
  register('Cart_cartContentChanged', handled)
  // Not awaited: the first answer would end the wait before a repeated call could show up.
  call('Cart_cartContentChanged', {}, true)
  await new Promise(resolve => setTimeout(resolve, 20))
  expect(pellmoraWidget.iframes).toEqual([])
  expect(handled).toHaveBeenCalledOnce()
})
