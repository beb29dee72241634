import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import type { Backend } from '../../stand-ins/backend/backend'
import { NEWPORT_ID, PROVIDENCE_ID } from '../../stand-ins/backend/shop/stores'
import { SHOPPER_ADA } from '../../stand-ins/shoppers'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import { orvix } from '../client/orvix'
import { Customer } from '../models/customer'
import { ChatStore } from './chat-store'

const GREETING = 'Hello! What are you cooking tonight?'

/** In Node, unlike in a browser, a web socket's error without a listener would end the test. */
class ErrorIgnoringSocket extends WebSocket {
  constructor(address: string) {
    super(address)
    this.on('error', () => {})
  }
}

let backend: Backend
let ada: Customer
let chat: ChatStore
beforeEach(async () => {
  backend = await startTestBackend()
  ada = await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)
  // Must happen before `initialize`, which opens the first socket at once from the global
  // `WebSocket`.
  vi.stubGlobal('WebSocket', ErrorIgnoringSocket)
  const address = `${backend.origin.replace('http', 'ws')}/websocket`
  vi.spyOn(orvix(), 'getWebsocketPath').mockReturnValue(address)
  // Only these two functions are faked: the store's pauses of five and ten seconds pass on
  // command, while network traffic goes on in real time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  chat = new ChatStore()
  chat.initialize(ada.customer_id, PROVIDENCE_ID)
})
afterEach(() => {
  // Without ids this closes the socket and clears its timers, which has to happen while the fake
  // `clearTimeout` that knows them is still in place.
  chat.initialize()
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
  return backend.close()
})

const adaAtBackend = () => backend.database.customers[0]!
/**
 * Gives undefined until the conversation has loaded, so polling it also waits for the loading.
 */
const shownTexts = () => chat.conversation?.messages?.map(({ content }) => content)
const expectTextsAfterGreeting = (...texts: string[]) =>
  expect.poll(shownTexts).toEqual([GREETING, ...texts])

test('shopper and store exchange messages', async () => {
  chat.sendMessage(' A dry white? ')
  chat.sendMessage('  ')
  // Nothing has connected yet, so the first text waits in the outbox, already trimmed. The second
  // is empty after trimming and was dropped.
  expect(chat.unsentMessages).toEqual(['A dry white?'])
  await expectTextsAfterGreeting('A dry white?')
  backend.chat.sendFromStore(adaAtBackend(), PROVIDENCE_ID, 'The Sancerre.')
  await expectTextsAfterGreeting('A dry white?', 'The Sancerre.')
  expect(chat.conversation?.messages?.map(({ mine }) => mine)).toEqual([false, true, false])
  expect(chat.unsentMessages).toEqual([])
})

test('after a broken connection each message appears exactly once', async () => {
  await expectTextsAfterGreeting()
  backend.chat.break('cut')
  await expect.poll(() => backend.chat.connectionCount).toBe(0)
  chat.sendMessage('Are you there?')
  chat.sendMessage('Hello?')
  backend.chat.sendFromStore(adaAtBackend(), PROVIDENCE_ID, 'We close at ten.')
  // The list stays empty until the store notices the loss. The retry timer is set in that same
  // step, so once this passes, advancing the time does reconnect.
  await expect.poll(() => chat.unsentMessages).toEqual(['Are you there?', 'Hello?'])
  backend.chat.heal()
  vi.advanceTimersByTime(5_000)
  // The merchant's text comes first because it is part of the reloaded conversation, and the
  // outbox is sent only after that has loaded.
  await expectTextsAfterGreeting('We close at ten.', 'Are you there?', 'Hello?')
  expect(adaAtBackend().conversations.get(PROVIDENCE_ID)?.messages).toHaveLength(4)
})

test('a message that the server refuses is not sent again', async () => {
  await expectTextsAfterGreeting()
  // The backend forgets the conversation whose id the store still uses, so it refuses the next
  // message.
  adaAtBackend().conversations.clear()
  chat.sendMessage('Hello?')
  await expect.poll(() => chat.refusedMessage).toBe('Hello?')
  backend.chat.closeConnections()
  await expect.poll(() => backend.chat.connectionCount).toBe(0)
  chat.sendMessage('Good evening.')
  vi.advanceTimersByTime(5_000)
  await expectTextsAfterGreeting('Good evening.')
  expect(chat.refusedMessage).toBe('')
})

test.each([
  ['a message that arrived on a broken connection is not sent again', 'arrived'],
  ['a message that got lost on a broken connection is sent again', 'lost'],
])('%s', async (_, fate) => {
  const text = 'One for me, please.'
  // An earlier message has the same text, and must not be taken for the new message.
  chat.sendMessage(text)
  await expectTextsAfterGreeting(text)
  const { send } = WebSocket.prototype
  vi.spyOn(WebSocket.prototype, 'send').mockImplementation(function (this: WebSocket, frame) {
    const isMessage = String(frame).includes('chat.new_message')
    if (!isMessage || fate === 'arrived') send.call(this, frame, {})
    // The server's answer never comes.
    if (isMessage) this.onmessage = null
  })
  chat.sendMessage(text)
  // Greeting, earlier text and new text make three. Without this wait the connection could be
  // replaced before the message has arrived.
  if (fate === 'arrived')
    await expect.poll(() => adaAtBackend().openConversation(PROVIDENCE_ID).messages).toHaveLength(3)
  vi.mocked(WebSocket.prototype.send).mockRestore()
  // Ten seconds without an answer end the connection, and five more start the next. The store then
  // compares its one known copy of the text with the loaded conversation: two copies there mean
  // that the message arrived, one means that it must be sent again.
  vi.advanceTimersByTime(10_000)
  vi.advanceTimersByTime(5_000)
  // The earlier message and the new one have the same text, so the text appears twice. If a message that
  // arrived had been sent again, the text would appear three times.
  chat.sendMessage('Thank you.')
  await expectTextsAfterGreeting(text, text, 'Thank you.')
})

test('a connection without an answer for ten seconds is replaced', async () => {
  await expectTextsAfterGreeting()
  backend.chat.break('silent')
  await expect.poll(() => backend.chat.connectionCount).toBe(0)
  vi.advanceTimersByTime(5_000)
  await expect.poll(() => backend.chat.connectionCount).toBe(1)
  backend.chat.heal()
  chat.sendMessage('Hello?')
  // Covers the ten seconds until an unanswered connection is given up and the five before the next
  // try.
  vi.advanceTimersByTime(15_000)
  await expectTextsAfterGreeting('Hello?')
})

test('unsent messages wait until the same shopper is signed in again', async () => {
  await expectTextsAfterGreeting()
  const held = backend.faults.holdAnswers('chat.newConversation')
  chat.initialize(ada.customer_id, NEWPORT_ID)
  await held.waitForRequests()
  chat.sendMessage('For nobody else')
  chat.initialize(undefined, NEWPORT_ID)
  // The answer for Newport now comes after the sign-out, and must not bring the conversation back.
  held.releaseAll()
  await expect.poll(() => backend.chat.connectionCount).toBe(0)
  expect([chat.conversation, chat.unsentMessages]).toEqual([undefined, []])
  chat.initialize(ada.customer_id, PROVIDENCE_ID)
  // Unsent texts are kept by shopper and store, so the one for Newport must not appear in
  // Providence.
  await expectTextsAfterGreeting()
  chat.initialize(ada.customer_id, NEWPORT_ID)
  await expectTextsAfterGreeting('For nobody else')
})

test('messages of other stores and unreadable frames are ignored', async () => {
  await expectTextsAfterGreeting()
  const channel = `chat.participant.${ada.customer_id}_customer`
  const newMessage = (data: unknown) => [['chat.message.new', { channel, data }, null]]
  backend.chat.sendFromStore(adaAtBackend(), NEWPORT_ID, 'From Newport')
  for (const frame of [
    '{',
    'null',
    [null, [], [1, {}], ['chat.message.new'], ['pellmora.ping', null]],
    newMessage(null),
    newMessage('text'),
    newMessage({ content: 'Another talk', conversation_id: 'other' }),
    newMessage({ sender: null, content: { a: 1 } }),
    [['pellmora.ping', {}]],
  ])
    backend.chat.sendRaw(typeof frame === 'string' ? frame : JSON.stringify(frame))
  backend.chat.sendFromStore(adaAtBackend(), PROVIDENCE_ID, 'Still here')
  // The empty text comes from the frame whose content is an object: it names no other conversation
  // or store, so it is shown. Frames arrive in order, so the others have been handled once the
  // last text appears.
  await expectTextsAfterGreeting('', 'Still here')
  expect(backend.chat.receivedEventNames.filter(name => name === 'pellmora.pong')).toHaveLength(1)
})

test('if the conversation doesn’t load, the shopper can try again', async () => {
  // An answer with a result, while no conversation is shown, is not retried by a timer. Only
  // `reload` requests it again.
  backend.faults.refuse('chat.newConversation', { result: 1, description: 'Not now.' })
  await expect.poll(() => chat.loadFailure).toBe('Not now.')
  backend.faults.heal()
  await chat.reload()
  expect([chat.loadFailure, shownTexts()]).toEqual(['', [GREETING]])
})

test('a chat that nobody has opened loads only when the store writes, or when it is opened', async () => {
  const loads = () =>
    backend.requests.filter(({ operation }) => operation === 'chat.newConversation').length
  await expectTextsAfterGreeting()
  chat.initialize()
  await expect.poll(() => backend.chat.connectionCount).toBe(0)
  for (const wake of [
    () => chat.show(),
    () => backend.chat.sendFromStore(adaAtBackend(), PROVIDENCE_ID, 'The Sancerre.'),
  ]) {
    const loadsBefore = loads()
    chat = new ChatStore()
    chat.waitUntilShown()
    chat.initialize(ada.customer_id, PROVIDENCE_ID)
    await expect.poll(() => backend.chat.connectionCount).toBe(1)
    backend.chat.sendFromStore(adaAtBackend(), NEWPORT_ID, 'Hello from the bay.')
    expect(loads()).toBe(loadsBefore)
    wake()
    await expect.poll(shownTexts).toContain(GREETING)
    expect(loads()).toBe(loadsBefore + 1)
    chat.initialize()
    // Otherwise the next round could count this connection as its own.
    await expect.poll(() => backend.chat.connectionCount).toBe(0)
  }
})
