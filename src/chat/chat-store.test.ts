import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import type { Backend } from '../../stand-ins/backend/backend'
import { NEWPORT, PROVIDENCE } from '../../stand-ins/backend/shop/stores'
import { openBackend } from '../../stand-ins/open-backend'
import { ADA } from '../../stand-ins/shoppers'
import { orvix } from '../client/orvix'
import { Customer } from '../models/customer'
import { ChatStore } from './chat-store'

const GREETING = 'Hello! What are you cooking tonight?'

/** Like a browser's: an error that nobody listens for harms nothing. */
class PageSocket extends WebSocket {
  constructor(address: string) {
    super(address)
    this.on('error', () => {})
  }
}

let backend: Backend
let ada: Customer
let chat: ChatStore
beforeEach(async () => {
  backend = await openBackend()
  ada = await Customer.createUser(ADA, PROVIDENCE)
  vi.stubGlobal('WebSocket', PageSocket)
  const address = `${backend.origin.replace('http', 'ws')}/websocket`
  vi.spyOn(orvix(), 'getWebsocketPath').mockReturnValue(address)
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  chat = new ChatStore()
  chat.initialize(ada.customer_id, PROVIDENCE)
})
afterEach(() => {
  chat.initialize()
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
  return backend.close()
})

const customer = () => backend.shop.customers[0]!
const said = () => chat.conversation?.messages?.map(({ content }) => content)
const reads = (...texts: string[]) => expect.poll(said).toEqual([GREETING, ...texts])

test('shopper and store talk; what she writes before the conversation is there is sent then', async () => {
  chat.sendMessage(' A dry white? ')
  chat.sendMessage('  ')
  expect(chat.unsentMessages).toEqual(['A dry white?'])
  await reads('A dry white?')
  backend.chat.say(customer(), PROVIDENCE, 'The Sancerre.')
  await reads('A dry white?', 'The Sancerre.')
  expect(chat.conversation?.messages?.map(({ mine }) => mine)).toEqual([false, true, false])
  expect(chat.unsentMessages).toEqual([])
})

test('after a broken connection nothing is missing, and nothing is there twice', async () => {
  await reads()
  backend.chat.break('cut')
  await expect.poll(() => backend.chat.connectionCount).toBe(0)
  chat.sendMessage('Are you there?')
  chat.sendMessage('Hello?')
  backend.chat.say(customer(), PROVIDENCE, 'We close at ten.')
  await expect.poll(() => chat.unsentMessages).toEqual(['Are you there?', 'Hello?'])
  backend.chat.heal()
  vi.advanceTimersByTime(5_000)
  await reads('We close at ten.', 'Are you there?', 'Hello?')
  expect(customer().conversations.get(PROVIDENCE)?.messages).toHaveLength(4)
})

test('a message that the server does not take is told of, and never leaves again', async () => {
  await reads()
  customer().conversations.clear()
  chat.sendMessage('Hello?')
  await expect.poll(() => chat.refusedMessage).toBe('Hello?')
  backend.chat.closeConnections()
  await expect.poll(() => backend.chat.connectionCount).toBe(0)
  chat.sendMessage('Good evening.')
  vi.advanceTimersByTime(5_000)
  await reads('Good evening.')
  expect(chat.refusedMessage).toBe('')
})

test.each([
  ['arrived is not sent again', 'deaf'],
  ['got lost is sent again', 'lost'],
])('a message on a dying line that %s', async (_, fate) => {
  const text = 'One for me, please.'
  // She has said the same before.
  chat.sendMessage(text)
  await reads(text)
  const { send } = WebSocket.prototype
  vi.spyOn(WebSocket.prototype, 'send').mockImplementation(function (this: WebSocket, frame) {
    const isMessage = String(frame).includes('chat.new_message')
    if (!isMessage || fate === 'deaf') send.call(this, frame, {})
    // The server's answer never comes.
    if (isMessage) this.onmessage = null
  })
  chat.sendMessage(text)
  if (fate === 'deaf')
    await expect.poll(() => customer().conversationWith(PROVIDENCE).messages).toHaveLength(3)
  vi.mocked(WebSocket.prototype.send).mockRestore()
  vi.advanceTimersByTime(10_000)
  vi.advanceTimersByTime(5_000)
  // Whatever had left once more would stand before it.
  chat.sendMessage('Thank you.')
  await reads(text, text, 'Thank you.')
})

test('a server that picks up and says nothing for ten seconds is given up', async () => {
  await reads()
  backend.chat.break('silent')
  await expect.poll(() => backend.chat.connectionCount).toBe(0)
  vi.advanceTimersByTime(5_000)
  await expect.poll(() => backend.chat.connectionCount).toBe(1)
  backend.chat.heal()
  chat.sendMessage('Hello?')
  vi.advanceTimersByTime(15_000)
  await reads('Hello?')
})

test('a sign-out ends the line, and takes along what was said; what waits does so for her', async () => {
  await reads()
  const held = backend.faults.hold('chat.newConversation')
  chat.initialize(ada.customer_id, NEWPORT)
  await held.waitForRequests()
  chat.sendMessage('For nobody else')
  chat.initialize(undefined, NEWPORT)
  held.releaseAll()
  await expect.poll(() => backend.chat.connectionCount).toBe(0)
  expect([chat.conversation, chat.unsentMessages]).toEqual([undefined, []])
  chat.initialize(ada.customer_id, PROVIDENCE)
  await reads()
  chat.initialize(ada.customer_id, NEWPORT)
  await reads('For nobody else')
})

test('other stores’ messages stay out, and nonsense harms nothing', async () => {
  await reads()
  const channel = `chat.participant.${ada.customer_id}_customer`
  const told = (data: unknown) => [['chat.message.new', { channel, data }, null]]
  backend.chat.say(customer(), NEWPORT, 'From Newport')
  for (const frame of [
    '{',
    'null',
    [null, [], [1, {}], ['chat.message.new'], ['pellmora.ping', null]],
    told(null),
    told('text'),
    told({ content: 'Another talk', conversation_id: 'other' }),
    told({ sender: null, content: { a: 1 } }),
    [['pellmora.ping', {}]],
  ])
    backend.chat.sendRaw(typeof frame === 'string' ? frame : JSON.stringify(frame))
  backend.chat.say(customer(), PROVIDENCE, 'Still here')
  await reads('', 'Still here')
  expect(backend.chat.receivedEvents.filter(name => name === 'pellmora.pong')).toHaveLength(1)
})

test('a conversation that can’t be had says so, and comes with another try', async () => {
  backend.faults.refuse('chat.newConversation', { result: 1, description: 'Not now.' })
  await expect.poll(() => chat.problem).toBe('Not now.')
  backend.faults.heal()
  await chat.tryAgain()
  expect([chat.problem, said()]).toEqual(['', [GREETING]])
})
