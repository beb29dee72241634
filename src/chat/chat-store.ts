import { type Refusal, succeeded } from '../client/api-result'
import { failureText } from '../client/failure-text'
import { orvix } from '../client/orvix'
import type { ChatMessageRecord, ConversationRecord } from '../client/records/chat'
import { announceChange } from '../tools/changes'
import { latestOnly } from '../tools/latest-only'
import { isRecord, sameContent } from '../tools/same-content'
import { sameId } from '../tools/same-id'
import { service } from '../tools/service'
import { textOf } from '../tools/text-of'
import { ChatWebSocket } from './chat-web-socket'
import { Outbox } from './outbox'

const RETRY_AFTER = 5_000

/**
 * The one conversation between the shopper who is signed in and a store. A page that shows it reads
 * `conversation`, `problem` and `unsentMessages` whenever it is drawn.
 */
export class ChatStore {
  /** None while it is on its way, or when it can't be had: then `problem` says why. */
  conversation?: ConversationRecord
  problem = ''
  /** What she has written last and the server did not take. */
  refusedMessage = ''
  /** What she is writing. */
  draft = ''

  #customer = ''
  #merchant = ''
  #outbox = new Outbox()
  /** Her own words in the conversation as it was last. */
  #said: string[] = []
  /** What she has not finished saying, by whom and to whom: a session may end while she writes. */
  readonly #left = new Map<string, Pick<ChatStore, 'draft'> & { outbox: Outbox; said: string[] }>()
  #isConnected = false
  /** Whether what was said while there was no connection is in the conversation, too. */
  #isUpToDate = false
  /** What has come since the conversation was asked for: its answer may be older. */
  #heard: ChatMessageRecord[] = []
  readonly #loads = latestOnly()
  readonly #listeners = new Set<(conversation: ConversationRecord) => void>()
  readonly #socket = new ChatWebSocket(() => orvix().getWebsocketPath(), {
    connected: () => {
      this.#isConnected = true
      void this.#load()
    },
    newMessage: message => this.#hear(message),
    refused: ({ content }) => {
      this.refusedMessage = content
      this.#outbox.remove(content)
      announceChange()
    },
    lost: () => {
      this.#isConnected = this.#isUpToDate = false
      // What has been said can be read all the same.
      if (!this.conversation) void this.#load()
      announceChange()
    },
  })

  /**
   * Starts the chat of a shopper, by her `customer_id`, with a store. Where it runs already, it goes
   * on; without either of them it ends.
   */
  initialize(customerId?: string, merchantId?: string): void {
    const customer = customerId && merchantId ? `${customerId}_customer` : ''
    const merchant = customer && `${merchantId}_merchant`
    if (customer === this.#customer && merchant === this.#merchant) return
    this.#end()
    this.#customer = customer
    this.#merchant = merchant
    this.#goOn()
    if (customer) this.#socket.initialize(`chat.participant.${customer}`)
    announceChange()
  }

  /** What was said goes with the shopper. What still waits to be sent does so until she is back. */
  #end(): void {
    const { draft } = this
    if (this.#customer)
      this.#left.set(this.#parties, { draft, outbox: this.#outbox, said: this.#known })
    this.#socket.close()
    this.#loads()
    this.#isConnected = this.#isUpToDate = false
    this.conversation = undefined
    this.problem = this.refusedMessage = ''
  }

  get #parties(): string {
    return `${this.#customer} ${this.#merchant}`
  }

  #goOn(): void {
    const { draft = '', outbox = new Outbox(), said = [] } = this.#left.get(this.#parties) ?? {}
    this.draft = draft
    this.#outbox = outbox
    this.#said = said
  }

  get #known(): string[] {
    return this.conversation ? ownTexts(this.conversation.messages) : this.#said
  }

  /** Asks once more for a conversation that could not be had. */
  tryAgain(): Promise<void> {
    this.problem = ''
    return this.#load()
  }

  /** Tells of the conversation now and with every change. Returns its end. */
  onConversationChange(listener: (conversation: ConversationRecord) => void): () => void {
    this.#listeners.add(listener)
    if (this.conversation) listener(this.conversation)
    return () => this.#listeners.delete(listener)
  }

  /** What the shopper has written while it can't leave. It does so by itself, in the same order. */
  get unsentMessages(): string[] {
    return this.#isUpToDate ? [] : this.#outbox.texts
  }

  /** The text stands in the conversation once the server has sent it back. */
  sendMessage(text: string): void {
    const content = text.trim()
    if (!content || !this.#customer) return
    this.refusedMessage = ''
    this.#outbox.add(content)
    this.#sendWritten()
  }

  #sendWritten(): void {
    const { id } = this.conversation ?? {}
    if (!this.#isUpToDate || !id) return
    this.#outbox.send(content =>
      this.#socket.sendMessage({
        message_time: new Date().toISOString(),
        conversation_id: id,
        sender_id: this.#customer,
        content,
      }),
    )
  }

  async #load(): Promise<void> {
    const isLatest = this.#loads()
    this.#isUpToDate = false
    this.#heard = []
    const asked = orvix().chat.newConversation(this.#merchant)
    const answer = await asked.catch((failure: Refusal) => failure)
    if (!isLatest()) return
    if (succeeded(answer) && isRecord(answer.data)) this.#take(answer.data)
    else {
      if (!this.conversation) this.problem = failureText(answer)
      // A refusal stays one, unless messages wait; a request that got lost is made up for.
      if (answer?.result == null || this.conversation)
        setTimeout(() => isLatest() && this.#load(), RETRY_AFTER)
    }
    announceChange()
  }

  #take(loaded: ConversationRecord): void {
    const messages = (Array.isArray(loaded.messages) ? loaded.messages : [])
      .filter(isRecord)
      .map(message => this.#read(message))
    const heard = this.#heard.filter(
      message => this.#isIn(loaded, message) && !messages.some(known => isSame(known, message)),
    )
    this.#outbox.requeueUndelivered(this.#known, ownTexts(messages))
    this.problem = ''
    this.#isUpToDate = this.#isConnected
    this.#change({ ...loaded, messages: [...messages, ...heard] })
    this.#sendWritten()
  }

  #hear(received: ChatMessageRecord): void {
    const message = this.#read(received)
    this.#heard.push(message)
    const { conversation } = this
    if (!conversation || !this.#isIn(conversation, message)) return
    if (message.mine) this.#outbox.remove(message.content ?? '')
    this.#change({ ...conversation, messages: [...(conversation.messages ?? []), message] })
    announceChange()
  }

  #read(message: ChatMessageRecord): ChatMessageRecord {
    const mine = sameId(message.sender?.entity_id, this.#customer)
    return { ...message, content: textOf(message.content), mine }
  }

  /** The shopper's line brings what any store says to her. */
  #isIn({ id }: ConversationRecord, { conversation_id, sender }: ChatMessageRecord): boolean {
    const from = textOf(sender?.entity_id)
    const isOtherStore = from.endsWith('_merchant') && from !== this.#merchant
    return !isOtherStore && (conversation_id == null || sameId(conversation_id, id))
  }

  #change(conversation: ConversationRecord): void {
    this.conversation = conversation
    for (const listener of this.#listeners) listener(conversation)
  }
}

export const chatStore = service(() => new ChatStore())

function ownTexts(messages: ChatMessageRecord[] = []): string[] {
  return messages.flatMap(({ mine, content = '' }) => (mine ? [content] : []))
}

function isSame(one: ChatMessageRecord, other: ChatMessageRecord): boolean {
  const known = ({ sender, content, message_time }: ChatMessageRecord) => [
    sender?.entity_id,
    content,
    message_time,
  ]
  return sameContent(known(one), known(other))
}
