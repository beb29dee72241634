/*
 * Checks to which windows a channel sends a message, with which target origin, and from which
 * windows it accepts one. Fake windows, linked by `parent`, play the merchant's page, our frames
 * and the phone app. Their `postMessage` only records what was sent, so nothing travels from one
 * window to another by itself. A test delivers a message by calling `hear` on the receiving
 * window, and chooses the source and origin that the channel will see.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { Channel } from './channel'

const WIDGET_ORIGIN = 'https://widgets.example'
const SHOP_ORIGIN = 'https://shop.example'

/**
 * The part of a browser window that these tests give to a channel, plus `hear`, which real windows
 * don't have.
 */
interface FakeWindow {
  parent: FakeWindow
  location: { origin: string; href: string }
  postMessage: ReturnType<typeof vi.fn>
  addEventListener(type: string, listener: (event: unknown) => void): void
  hear(source: unknown, origin: string, type: string, data?: unknown): void
}

function fakeWindow(origin: string, parent?: FakeWindow) {
  const listeners: ((event: unknown) => void)[] = []
  // Copies each message as a real window does. `structuredClone` throws if the message holds a
  // function, so a channel that left one in would fail here too.
  const fake = {
    location: { origin, href: `${origin}/` },
    postMessage: vi.fn((message: unknown) => void structuredClone(message)),
    // Ignores the event's type: `hear` calls every listener that was added.
    addEventListener: (_: string, listener: (event: unknown) => void) =>
      void listeners.push(listener),
    hear(source: unknown, from: string, type: string, data?: unknown) {
      for (const listener of listeners) listener({ source, origin: from, data: { type, data } })
    },
  } as unknown as FakeWindow
  // As in a browser, an outermost window is its own parent. This needs the finished object, so it
  // can't be part of the literal above.
  fake.parent = parent ?? fake
  return fake
}

/**
 * Without frames and a host name, this is the channel of one of our own pages. The tests of a
 * merchant's page pass its frames and the origin that those show. Only the shop's origin is
 * trusted as a parent.
 */
const createChannel = (ownWindow: FakeWindow, iframes: FakeWindow[] = [], hostName = '') =>
  new Channel(ownWindow as never, {
    iframes: iframes as never,
    frameElements: [],
    hostName,
    trustsParent: origin => origin === SHOP_ORIGIN,
  })

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

test('a merchant’s page sends messages only to frames that show our pages', () => {
  const page = fakeWindow(SHOP_ORIGIN)
  const [first, blank, broken, last] = Array.from({ length: 4 }, () =>
    fakeWindow(WIDGET_ORIGIN, page),
  )
  // Only `href` changes. `location.origin` still names our origin, so the frame has to be skipped
  // because of its `href`.
  blank!.location.href = 'about:blank'
  // The frame that throws stands before the last one, which must get the message nevertheless.
  broken!.postMessage.mockImplementation(() => {
    throw new Error('gone')
  })
  const channel = createChannel(page, [first!, blank!, broken!, last!], WIDGET_ORIGIN)

  channel.post('Cart_isEmpty', 1)
  const message = [{ type: 'pellmora:Cart_isEmpty', data: 1 }, WIDGET_ORIGIN]
  expect(first!.postMessage.mock.calls).toEqual([message])
  expect(last!.postMessage.mock.calls).toEqual([message])
  expect(blank!.postMessage).not.toHaveBeenCalled()
  expect(page.postMessage).not.toHaveBeenCalled()

  // With `true` as the third argument, the message goes to the page itself and to no frame. The
  // first frame's count stays at one, from the post before.
  channel.post('Cart_isEmpty', 1, true)
  expect(page.postMessage).toHaveBeenCalledOnce()
  expect(first!.postMessage).toHaveBeenCalledOnce()
})

test('a merchant’s page accepts messages only from itself and its own frames', () => {
  const page = fakeWindow(SHOP_ORIGIN)
  const frame = fakeWindow(WIDGET_ORIGIN, page)
  const received = vi.fn()
  createChannel(page, [frame], WIDGET_ORIGIN).addListener('hello', received)

  page.hear(frame, WIDGET_ORIGIN, 'pellmora:hello', 1)
  page.hear(page, SHOP_ORIGIN, 'pellmora:hello', 2)
  // Source and origin must both fit. Here the frame is known but its origin is wrong. In the next
  // call the origin is right, but the window is not in the channel's list. The texts sent as data
  // would show in a failure which message got through.
  page.hear(frame, 'https://elsewhere.example', 'pellmora:hello', 'a frame that shows another site')
  page.hear(
    fakeWindow(WIDGET_ORIGIN, page),
    WIDGET_ORIGIN,
    'pellmora:hello',
    'a frame of the merchant',
  )
  expect(received.mock.calls.map(([data]) => data)).toEqual([1, 2])
})

test('a page in a frame sends nothing private to an unknown parent page', () => {
  const parent = fakeWindow(SHOP_ORIGIN)
  const frame = fakeWindow(WIDGET_ORIGIN, parent)
  const received = vi.fn()
  const channel = createChannel(frame)
  channel.addListener('hello', received)

  // This request may go to any parent, with the target "*". The customer's data in the next line
  // must wait until the parent is known.
  channel.post('retrieveSourceContent_request', 'knock')
  channel.post('Customer_CustomerChanged_request', 'Ann')
  // First the real parent with an origin that isn't trusted, then the trusted origin from a window
  // that isn't the parent. Neither may release the waiting message.
  frame.hear(parent, 'https://stranger.example', 'pellmora:hello')
  frame.hear(fakeWindow(SHOP_ORIGIN), SHOP_ORIGIN, 'pellmora:hello')
  expect(received).not.toHaveBeenCalled()
  expect(parent.postMessage.mock.calls).toEqual([
    [{ type: 'pellmora:retrieveSourceContent_request', data: 'knock' }, '*'],
  ])

  // Forgets the first request, so that the list below holds only what is sent once the parent is
  // known.
  parent.postMessage.mockClear()
  // The first accepted message makes the parent known. "Ann", posted earlier, is then sent before
  // "Bob", and both go to the shop's origin instead of "*".
  frame.hear(parent, SHOP_ORIGIN, 'pellmora:hello')
  channel.post('Customer_CustomerChanged_request', 'Bob')
  expect(received).toHaveBeenCalledOnce()
  expect(parent.postMessage.mock.calls).toEqual([
    [{ type: 'pellmora:Customer_CustomerChanged_request', data: 'Ann' }, SHOP_ORIGIN],
    [{ type: 'pellmora:Customer_CustomerChanged_request', data: 'Bob' }, SHOP_ORIGIN],
  ])
})

test('a message’s name is the text after “pellmora:”, up to the end of the line', () => {
  const app = fakeWindow('https://app.example')
  const received: unknown[] = []
  const channel = createChannel(app)
  channel.addListener('hello', data => received.push(['first', data]))
  channel.addListener('hello', data => received.push(['second', data]))
  const hear = (type: unknown, data?: unknown) =>
    app.hear(app, 'https://app.example', type as string, data)

  // Upper and lower case don't matter, nor does text before the prefix. The name ends at the line
  // break, so "more" is not part of it.
  hear('x PELLMORA:hello\nmore', { request_id: 'a' })
  // None of these may reach a listener or throw: a missing prefix, a name without listeners, a
  // name that every plain object inherits, and types that are empty or no text.
  for (const type of ['hello', 'pellmora:nobody', 'pellmora:__proto__', '', undefined, 5])
    hear(type)
  // The sender didn't set `same_frame`. The listeners find it in the data of this message, which
  // came from the app's own window.
  const data = { request_id: 'a', same_frame: true }
  expect(received).toEqual([
    ['first', data],
    ['second', data],
  ])

  // Removes both listeners of the name, so the count stays at two.
  channel.removeListener('hello')
  hear('pellmora:hello')
  expect(received).toHaveLength(2)
})

test('functions are left out of a message, as they can’t be copied', () => {
  const app = fakeWindow('https://app.example')
  createChannel(app).post('hello', { name: 'Red', open() {} })
  expect(app.postMessage).toHaveBeenLastCalledWith(
    { type: 'pellmora:hello', data: { name: 'Red' } },
    '*',
  )
})

test('an answer is sent only to the origin from which the call came', () => {
  const page = fakeWindow(SHOP_ORIGIN)
  const frame = fakeWindow(WIDGET_ORIGIN, page)
  const inFrame = createChannel(frame)
  // The frame learns the page's origin from this call. The answer below must go to that origin,
  // not to "*".
  frame.hear(page, SHOP_ORIGIN, 'pellmora:Customer_getCustomer_request')
  inFrame.reply(page as never, 'Customer_getCustomer_response', 'Ann')
  expect(page.postMessage.mock.lastCall?.[1]).toBe(SHOP_ORIGIN)

  // In the other direction no message has to come first, because the merchant's page knows the
  // origin of its frames from `hostName`.
  const onPage = createChannel(page, [frame], WIDGET_ORIGIN)
  onPage.reply(frame as never, 'Customer_getCustomer_response', 'Ann')
  expect(frame.postMessage.mock.lastCall?.[1]).toBe(WIDGET_ORIGIN)
})

test('an answer for a parent page that is gone is not sent', () => {
  const page = fakeWindow(SHOP_ORIGIN)
  const frame = fakeWindow(WIDGET_ORIGIN, page)
  const channel = createChannel(frame)
  // Browsers report `null` as the parent of a frame that was removed from its page. The channel
  // was created before that, so it has to notice the change when it answers.
  Object.assign(frame, { parent: null })
  channel.reply(page as never, 'Cart_isEmpty_response')
  expect(page.postMessage).not.toHaveBeenCalled()
})

test('the phone app in a frame accepts only listed messages from the page around it', () => {
  const parent = fakeWindow(SHOP_ORIGIN)
  const app = fakeWindow(WIDGET_ORIGIN, parent)
  // Created directly, because `createChannel` has no parameter for `allowedParentMessages`.
  const channel = new Channel(app as never, {
    iframes: [],
    frameElements: [],
    hostName: '',
    trustsParent: origin => origin === SHOP_ORIGIN,
    allowedParentMessages: ['try'],
  })
  const received = vi.fn()
  channel.addListener('try', received)
  channel.addListener('order', received)
  // The app posts to its own window only, although the parent's origin would be trusted.
  channel.post('order', 1)
  expect(app.postMessage).toHaveBeenCalledOnce()
  expect(parent.postMessage).not.toHaveBeenCalled()
  // "order" isn't listed, so it is refused from the parent. The same name is accepted below, where
  // the app itself is the source.
  app.hear(parent, SHOP_ORIGIN, 'pellmora:order', 'from outside')
  app.hear(parent, SHOP_ORIGIN, 'pellmora:try', 'from outside')
  app.hear(app, WIDGET_ORIGIN, 'pellmora:order', 'from within')
  expect(received.mock.calls.map(([data]) => data)).toEqual(['from outside', 'from within'])
})
