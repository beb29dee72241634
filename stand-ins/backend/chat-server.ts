import type { Server } from 'node:http'
import { type RawData, type WebSocket, WebSocketServer } from 'ws'
import type { ChatMessageRecord, ConversationRecord } from '../../src/client/records/chat'
import { settings } from '../../src/tools/settings'
import { productRow } from './answers/containers'
import { searchProducts } from './answers/search'
import { completeResourceUrls } from './resources'
import type { Customer } from './state/customer'
import type { Database } from './state/database'

const PATH = '/websocket'

/**
 * A simulated fault of the chat. With "cut" the server refuses connections; with "silent" it accepts
 * them, but never sends the event that confirms them.
 */
type ChatFault = 'cut' | 'silent'

/**
 * Delivers chat messages between shoppers and stores. A shopper gets each message in all windows with an
 * open chat.
 *
 *     backend.chat.sendFromStore(june, PROVIDENCE_ID, 'We keep one for you.')
 *     backend.chat.break('cut')
 *     backend.chat.heal()
 */
export class ChatServer {
  /** The names of all events received, the oldest first. */
  readonly receivedEventNames: string[] = []
  readonly #socketServer = new WebSocketServer({ noServer: true })
  readonly #channelsByConnection = new Map<WebSocket, Set<string>>()
  fault?: ChatFault

  constructor(
    server: Server,
    private readonly database: Database,
    private readonly origin: () => string,
  ) {
    server.on('upgrade', (request, socket, head) => {
      const isOurs = new URL(request.url ?? '/', 'http://localhost').pathname === PATH
      if (!isOurs || this.fault === 'cut') return void socket.destroy()
      this.#socketServer.handleUpgrade(request, socket, head, connection => this.#open(connection))
    })
  }

  get connectionCount(): number {
    return this.#channelsByConnection.size
  }

  #open(connection: WebSocket): void {
    this.#channelsByConnection.set(connection, new Set())
    connection.on('close', () => this.#channelsByConnection.delete(connection))
    connection.on('message', event => this.#receive(connection, event))
    const connection_id = crypto.randomUUID()
    if (this.fault !== 'silent') send(connection, 'client_connected', { data: { connection_id } })
  }

  #receive(connection: WebSocket, event: RawData): void {
    const [name, { id, data }] = JSON.parse(String(event))
    this.receivedEventNames.push(name)
    if (name === `${settings.socketEvents}.subscribe`)
      this.#channelsByConnection.get(connection)?.add(data.channel)
    if (name === 'chat.new_message')
      send(connection, name, { id, success: this.#receiveMessage(data) })
  }

  #receiveMessage({
    conversation_id,
    sender_id,
    content,
    message_time,
  }: Record<string, string>): boolean {
    const customer = this.database.customers.find(
      ({ customerInfoId }) => `${customerInfoId}_customer` === sender_id,
    )
    const conversations = [...(customer?.conversations ?? [])]
    const [storeId, conversation] = conversations.find(([, { id }]) => id === conversation_id) ?? []
    if (!customer || !storeId || !conversation || !content) return false
    this.#deliver(customer, conversation, {
      sender: { entity_id: sender_id },
      content,
      message_time,
    })
    const [, searchWord] = /#(\w+)/.exec(content) ?? []
    if (searchWord) this.#suggest(customer, storeId, searchWord)
    return true
  }

  /** Answers a shopper's message such as "#red" at once, with bottles that the word finds. */
  #suggest(customer: Customer, storeId: string, searchWord: string) {
    const bottles = searchProducts(this.database, [storeId], { text: searchWord }).slice(0, 6)
    const row = productRow({ database: this.database, session: { customer } }, '', storeId, bottles)
    const container = { ...row, params: {} }
    if (bottles.length) this.sendFromStore(customer, storeId, 'How about these?', { container })
    else this.sendFromStore(customer, storeId, `We have nothing like “${searchWord}”.`)
  }

  #deliver(customer: Customer, conversation: ConversationRecord, message: ChatMessageRecord) {
    const data = { ...message, conversation_id: conversation.id }
    conversation.messages = [...(conversation.messages ?? []), data]
    const channel = `chat.participant.${customer.customerInfoId}_customer`
    const sent = JSON.parse(completeResourceUrls(JSON.stringify(data), this.origin()))
    for (const [connection, channels] of this.#channelsByConnection) {
      if (channels.has(channel)) send(connection, 'chat.message.new', { channel, data: sent })
    }
  }

  sendFromStore(
    customer: Customer,
    storeId: string,
    content: string,
    more: Partial<ChatMessageRecord> = {},
  ) {
    const message_time = new Date().toISOString()
    const sender = { entity_id: `${storeId}_merchant` }
    const message = { sender, content, message_time, ...more }
    this.#deliver(customer, customer.openConversation(storeId), message)
  }

  /** Sends a text to all open chats, even if it isn't a valid event. */
  sendRaw(text: string): void {
    for (const connection of this.#channelsByConnection.keys()) connection.send(text)
  }

  /** Closes all connections. New connections have the fault until a test calls `heal`. */
  break(fault: ChatFault): void {
    this.fault = fault
    this.closeConnections()
  }

  heal(): void {
    this.fault = undefined
  }

  closeConnections(): void {
    for (const connection of this.#channelsByConnection.keys()) connection.terminate()
  }
}

function send(connection: WebSocket, name: string, attributes: object): void {
  connection.send(JSON.stringify([[name, attributes, null]]))
}
