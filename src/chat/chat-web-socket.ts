import { readAnswer } from '../client/read-answer'
import type { ChatMessageRecord, OutgoingMessage } from '../client/records/chat'
import { isRecord } from '../tools/same-content'
import { settings } from '../tools/settings'

/** The pause between a lost connection and the next try to connect. */
const RETRY_DELAY_MS = 5_000
/** If the server doesn't answer for this time, the connection counts as lost. */
const ANSWER_TIMEOUT_MS = 10_000

interface Listener {
  /** The server is ready, and will send new messages. Called again after each reconnection. */
  connected(): void
  newMessage(message: ChatMessageRecord): void
  /** The server has received this message, and refused it. */
  refused(message: OutgoingMessage): void
  /** The connection has failed. After a while `ChatWebSocket` makes a new one by itself. */
  lost(): void
}

/**
 * The shopper's connection to the stores: a web socket, which is replaced when it is lost.
 *
 * Both sides send events. An event is a name with attributes: `['chat.message.new', { channel, data }]`. The
 * server sends several events in one list. `ChatWebSocket` sends each event alone.
 */
export class ChatWebSocket {
  #socket?: WebSocket
  #channel = ''
  #isConnected = false
  /** Sent messages by the id of their event, until the server has accepted or refused them. */
  readonly #sentMessages = new Map<unknown, OutgoingMessage>()
  #retryTimer?: ReturnType<typeof setTimeout>
  #answerTimer?: ReturnType<typeof setTimeout>

  constructor(
    /** Called for each connection, because the backend's host can change while the page is open. */
    private readonly getUrl: () => string,
    private readonly listener: Listener,
  ) {}

  /** Connects to a shopper's channel, and closes the connection to the last channel. */
  initialize(channel: string): void {
    this.close()
    this.#channel = channel
    this.#connect()
  }

  close(): void {
    this.#disconnect()
    clearTimeout(this.#retryTimer)
  }

  /** Sends a message. Call this only while there is a connection: after `connected` and before `lost`. */
  sendMessage(message: OutgoingMessage): void {
    this.#sentMessages.set(this.#send('chat.new_message', message), message)
    this.#expectAnswer()
  }

  #connect(): void {
    try {
      const socket = new WebSocket(this.getUrl())
      this.#socket = socket
      socket.onmessage = ({ data }) => socket === this.#socket && this.#receive(data)
      socket.onclose = () => socket === this.#socket && this.#reconnectLater()
      this.#expectAnswer()
    } catch {
      // Browsers throw an error if an https page asks for an unencrypted connection.
      this.#reconnectLater()
    }
  }

  #disconnect(): void {
    const socket = this.#socket
    this.#socket = undefined
    this.#isConnected = false
    this.#sentMessages.clear()
    clearTimeout(this.#answerTimer)
    socket?.close()
  }

  #reconnectLater(): void {
    this.#disconnect()
    clearTimeout(this.#retryTimer)
    this.#retryTimer = setTimeout(() => this.#connect(), RETRY_DELAY_MS)
    this.listener.lost()
  }

  /**
   * Makes a new connection if the server doesn't answer in time. When a phone changes its network, the old
   * web socket stays open, but no longer reaches the server.
   */
  #expectAnswer(): void {
    clearTimeout(this.#answerTimer)
    this.#answerTimer = setTimeout(() => this.#reconnectLater(), ANSWER_TIMEOUT_MS)
  }

  #receive(text: unknown): void {
    for (const event of eventsIn(text)) this.#handleEvent(...event)
    if (this.#isConnected) clearTimeout(this.#answerTimer)
  }

  #handleEvent(name: string, { id, success, channel, data }: Attributes): void {
    // An event with `success` is the server's answer to an event that we have sent.
    if (success !== undefined) {
      const message = this.#sentMessages.get(id)
      this.#sentMessages.delete(id)
      if (message && success !== true) this.listener.refused(message)
    } else if (channel !== undefined) {
      if (channel === this.#channel && name === 'chat.message.new' && isRecord(data))
        this.listener.newMessage(data)
    } else if (name === systemEventName('ping')) this.#send(systemEventName('pong'), {})
    else if (name === 'client_connected' && !this.#isConnected) {
      this.#isConnected = true
      this.#send(systemEventName('subscribe'), { channel: this.#channel })
      this.listener.connected()
    }
  }

  #send(name: string, data: object): number {
    const id = Math.floor((1 + Math.random()) * 0x10000)
    this.#socket?.send(JSON.stringify([name, { id, data }]))
    return id
  }
}

interface Attributes {
  id?: unknown
  /** In an answer: whether the server has accepted our event. */
  success?: unknown
  channel?: unknown
  data?: unknown
}

/** Most events about the connection itself have a prefix, as in "pellmora.ping". */
const systemEventName = (name: string) => `${settings.socketEvents}.${name}`

/** Reads the events in a text from the server. Anything else in the text is ignored. */
function eventsIn(text: unknown): [name: string, attributes: Attributes][] {
  let events: unknown
  try {
    events = readAnswer(String(text))
  } catch {}
  if (!Array.isArray(events)) return []
  return events.flatMap(event => {
    const [name, attributes] = Array.isArray(event) ? event : []
    if (typeof name !== 'string' || !isRecord(attributes)) return []
    // Without `data`, the attributes themselves are the data.
    return [[name, 'data' in attributes ? attributes : { ...attributes, data: attributes }]]
  })
}
