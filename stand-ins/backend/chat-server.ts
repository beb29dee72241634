import type { Server } from 'node:http'
import { type RawData, type WebSocket, WebSocketServer } from 'ws'
import type { ChatMessageRecord, ConversationRecord } from '../../src/client/records/chat'
import { settings } from '../../src/tools/settings'
import { productRow } from './answers/containers'
import { searchProducts } from './answers/search'
import { withOrigin } from './resources'
import type { Customer } from './state/customer'
import type { Shop } from './state/shop'

const PATH = '/websocket'

/** What is wrong with the line: nobody picks up, or somebody does and never says a word. */
type Trouble = 'cut' | 'silent'

/**
 * Brings messages between shoppers and stores, each to all windows in which its shopper listens.
 *
 *     backend.chat.say(june, PROVIDENCE, 'We keep one for you.')
 *     backend.chat.break('cut')
 *     backend.chat.heal()
 */
export class ChatServer {
  /** Names of all that was heard, in order. */
  readonly receivedEvents: string[] = []
  readonly #sockets = new WebSocketServer({ noServer: true })
  /** The channels that a connection listens to. */
  readonly #channels = new Map<WebSocket, Set<string>>()
  trouble?: Trouble

  constructor(
    server: Server,
    private readonly shop: Shop,
    private readonly origin: () => string,
  ) {
    server.on('upgrade', (request, socket, head) => {
      const isOurs = new URL(request.url ?? '/', 'http://localhost').pathname === PATH
      if (!isOurs || this.trouble === 'cut') return void socket.destroy()
      this.#sockets.handleUpgrade(request, socket, head, line => this.#open(line))
    })
  }

  get connectionCount(): number {
    return this.#channels.size
  }

  #open(line: WebSocket): void {
    this.#channels.set(line, new Set())
    line.on('close', () => this.#channels.delete(line))
    line.on('message', frame => this.#hear(line, frame))
    const connection_id = crypto.randomUUID()
    if (this.trouble !== 'silent') send(line, 'client_connected', { data: { connection_id } })
  }

  #hear(line: WebSocket, frame: RawData): void {
    const [name, { id, data }] = JSON.parse(String(frame))
    this.receivedEvents.push(name)
    if (name === `${settings.socketEvents}.subscribe`) this.#channels.get(line)?.add(data.channel)
    if (name === 'chat.new_message') send(line, name, { id, success: this.#take(data) })
  }

  #take({ conversation_id, sender_id, content, message_time }: Record<string, string>): boolean {
    const customer = this.shop.customers.find(({ infoId }) => `${infoId}_customer` === sender_id)
    const conversations = [...(customer?.conversations ?? [])]
    const [store, conversation] = conversations.find(([, { id }]) => id === conversation_id) ?? []
    if (!customer || !store || !conversation || !content) return false
    this.#deliver(customer, conversation, {
      sender: { entity_id: sender_id },
      content,
      message_time,
    })
    const [, wish] = /#(\w+)/.exec(content) ?? []
    if (wish) this.#suggest(customer, store, wish)
    return true
  }

  /** "#red" has an answer at any hour. */
  #suggest(customer: Customer, store: string, wish: string) {
    const bottles = searchProducts(this.shop, [store], { text: wish }).slice(0, 6)
    const row = productRow({ shop: this.shop, session: { customer } }, '', store, bottles)
    const container = { ...row, params: {} }
    if (bottles.length) this.say(customer, store, 'How about these?', { container })
    else this.say(customer, store, `We have nothing like “${wish}”.`)
  }

  #deliver(customer: Customer, conversation: ConversationRecord, message: ChatMessageRecord) {
    const data = { ...message, conversation_id: conversation.id }
    conversation.messages = [...(conversation.messages ?? []), data]
    const channel = `chat.participant.${customer.infoId}_customer`
    const told = JSON.parse(withOrigin(JSON.stringify(data), this.origin()))
    for (const [line, channels] of this.#channels) {
      if (channels.has(channel)) send(line, 'chat.message.new', { channel, data: told })
    }
  }

  /** The store's side. */
  say(customer: Customer, store: string, content: string, more: Partial<ChatMessageRecord> = {}) {
    const message_time = new Date().toISOString()
    const sender = { entity_id: `${store}_merchant` }
    const message = { sender, content, message_time, ...more }
    this.#deliver(customer, customer.conversationWith(store), message)
  }

  /** Sends a frame as it is, however little sense it makes. */
  sendRaw(frame: string): void {
    for (const line of this.#channels.keys()) line.send(frame)
  }

  /** Ends all lines, and troubles those that are opened from now on. */
  break(trouble: Trouble): void {
    this.trouble = trouble
    this.closeConnections()
  }

  heal(): void {
    this.trouble = undefined
  }

  closeConnections(): void {
    for (const line of this.#channels.keys()) line.terminate()
  }
}

function send(line: WebSocket, name: string, attributes: object): void {
  line.send(JSON.stringify([[name, attributes, null]]))
}
