import { readAnswer } from '../client/read-answer'
import type { ChatMessageRecord, OutgoingMessage } from '../client/records/chat'
import { isRecord } from '../tools/same-content'
import { settings } from '../tools/settings'

/** From a lost connection to the next try. */
const RETRY_AFTER = 5_000
/** So long nothing may be heard where an answer is due. */
const SILENT_FOR = 10_000

interface Listener {
  /** The server has greeted, and tells of new messages from now on; also after each lost connection. */
  connected(): void
  newMessage(message: ChatMessageRecord): void
  /** The server has heard this one, and does not take it. */
  refused(message: OutgoingMessage): void
  /** There is none, or no longer; the next one is tried by itself. */
  lost(): void
}

/**
 * The shopper's line to the stores: one socket, replaced when it is lost. Each frame from the server
 * is a list of events, each to the server is one event; an event is its name and its attributes.
 */
export class ChatWebSocket {
  #socket?: WebSocket
  #channel = ''
  #isConnected = false
  /** What was sent here, by the ids of its events, until the server has said whether it takes it. */
  readonly #sent = new Map<unknown, OutgoingMessage>()
  #retry?: ReturnType<typeof setTimeout>
  #silence?: ReturnType<typeof setTimeout>

  constructor(
    /** The backend may be another one by the next connection. */
    private readonly address: () => string,
    private readonly listener: Listener,
  ) {}

  /** Leaves the channel before, if any. */
  initialize(channel: string): void {
    this.close()
    this.#channel = channel
    this.#connect()
  }

  close(): void {
    this.#drop()
    clearTimeout(this.#retry)
  }

  /** Only while it is connected: what is said to a dead line is lost. */
  sendMessage(message: OutgoingMessage): void {
    this.#sent.set(this.#send('chat.new_message', message), message)
    this.#awaitWord()
  }

  #connect(): void {
    try {
      const socket = new WebSocket(this.address())
      this.#socket = socket
      socket.onmessage = ({ data }) => socket === this.#socket && this.#hear(data)
      socket.onclose = () => socket === this.#socket && this.#lose()
      this.#awaitWord()
    } catch {
      // A page's own content policy may forbid it.
      this.#lose()
    }
  }

  #drop(): void {
    const socket = this.#socket
    this.#socket = undefined
    this.#isConnected = false
    this.#sent.clear()
    clearTimeout(this.#silence)
    socket?.close()
  }

  #lose(): void {
    this.#drop()
    clearTimeout(this.#retry)
    this.#retry = setTimeout(() => this.#connect(), RETRY_AFTER)
    this.listener.lost()
  }

  /** A phone that changes its network keeps a socket on which nobody hears it. */
  #awaitWord(): void {
    clearTimeout(this.#silence)
    this.#silence = setTimeout(() => this.#lose(), SILENT_FOR)
  }

  #hear(frame: unknown): void {
    for (const event of eventsIn(frame)) this.#take(...event)
    if (this.#isConnected) clearTimeout(this.#silence)
  }

  #take(name: string, { id, success, channel, data }: Attributes): void {
    // Says how an event of ours went; messages that are taken come back on the channel.
    if (success !== undefined) {
      const message = this.#sent.get(id)
      this.#sent.delete(id)
      if (message && success !== true) this.listener.refused(message)
    } else if (channel !== undefined) {
      if (channel === this.#channel && name === 'chat.message.new' && isRecord(data))
        this.listener.newMessage(data)
    } else if (name === systemEvent('ping')) this.#send(systemEvent('pong'), {})
    else if (name === 'client_connected' && !this.#isConnected) {
      this.#isConnected = true
      this.#send(systemEvent('subscribe'), { channel: this.#channel })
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
  success?: unknown
  channel?: unknown
  data?: unknown
}

const systemEvent = (name: string) => `${settings.socketEvents}.${name}`

/** Whatever a frame holds beside events is left out. */
function eventsIn(frame: unknown): [name: string, attributes: Attributes][] {
  let events: unknown
  try {
    events = readAnswer(String(frame))
  } catch {}
  if (!Array.isArray(events)) return []
  return events.flatMap(event => {
    const [name, attributes] = Array.isArray(event) ? event : []
    if (typeof name !== 'string' || !isRecord(attributes)) return []
    // An event without data of its own is all data.
    return [[name, 'data' in attributes ? attributes : { ...attributes, data: attributes }]]
  })
}
