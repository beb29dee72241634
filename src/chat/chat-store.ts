import { type CallFailure, succeeded } from '../client/api-result'
import { failureText } from '../client/failure-text'
import { orvix } from '../client/orvix'
import type { ChatMessageRecord, ConversationRecord } from '../client/records/chat'
import { announceChange } from '../tools/changes'
import { LatestOnly } from '../tools/latest-only'
import { isRecord, sameContent } from '../tools/same-content'
import { sameId } from '../tools/same-id'
import { service } from '../tools/service'
import { textOf } from '../tools/text-of'
import { ChatWebSocket } from './chat-web-socket'
import { Outbox } from './outbox'

/** After a failure, the conversation is requested again after this time. */
const RETRY_DELAY_MS = 5_000

/**
 * The conversation between the signed-in shopper and a store. Pages read `conversation`, `problem` and
 * `unsentMessages` each time they are drawn.
 *
 * A message of the shopper stays in the outbox until the server has sent it back. After a lost connection the
 * conversation is loaded again. If the loaded conversation lacks a message that was sent, the message is sent
 * once more.
 */
export class ChatStore {
  /** Undefined until the conversation has loaded. If loading has failed, `problem` says why. */
  conversation?: ConversationRecord
  loadFailure = ''
  /** The shopper's last message, if the server has refused it. Otherwise empty. */
  refusedMessage = ''
  /** The text that the shopper is typing. */
  draft = ''

  /** The chat server's ids for the shopper, like "12_customer", and for the store, like "34_merchant". */
  #shopperChatId = ''
  #storeChatId = ''
  /** The shopper's messages that the server hasn't sent back yet. */
  #outbox = new Outbox()
  /**
   * The shopper's own texts in this conversation, from when they last left it. When the conversation has
   * loaded again, a comparison shows which messages of the outbox have arrived in the meantime.
   */
  #ownTextsWhenLeft: string[] = []
  /**
   * What shoppers have left behind in ended conversations, by shopper and store: a draft, and messages that
   * may not have arrived. If a shopper is signed out while writing, the text is there again after the next
   * sign-in.
   */
  readonly #unsentByConversation = new Map<
    string,
    Pick<ChatStore, 'draft'> & { outbox: Outbox; ownTextsWhenLeft: string[] }
  >()
  #isConnected = false
  /**
   * Whether the conversation was loaded after the connection was made. Only then is no message missing, and
   * the shopper's messages can be sent.
   */
  #isUpToDate = false
  /**
   * Messages that have arrived since the conversation was requested. If the loaded conversation lacks such a
   * message, the message is added to it.
   */
  #receivedMessages: ChatMessageRecord[] = []
  readonly #loads = new LatestOnly()
  readonly #listeners = new Set<(conversation: ConversationRecord) => void>()
  readonly #socket = new ChatWebSocket(() => orvix().getWebsocketPath(), {
    connected: () => {
      this.#isConnected = true
      void this.#loadConversation()
    },
    newMessage: message => this.#receive(message),
    refused: ({ content }) => {
      this.refusedMessage = content
      this.#outbox.remove(content)
      announceChange()
    },
    lost: () => {
      this.#isConnected = this.#isUpToDate = false
      // Without a connection, the conversation can still be loaded and read.
      if (!this.conversation) void this.#loadConversation()
      announceChange()
    },
  })

  /**
   * Starts the conversation of a shopper with a store, and ends the last conversation. If the shopper and the
   * store are the same as before, their conversation goes on. Without a shopper or a store, there is no
   * conversation. `customerId` is the shopper's `customer_id`.
   */
  initialize(customerId?: string, merchantId?: string): void {
    const customer = customerId && merchantId ? `${customerId}_customer` : ''
    const merchant = customer && `${merchantId}_merchant`
    if (customer === this.#shopperChatId && merchant === this.#storeChatId) return
    this.#endConversation()
    this.#shopperChatId = customer
    this.#storeChatId = merchant
    this.#restoreUnsent()
    if (customer) this.#socket.initialize(`chat.participant.${customer}`)
    announceChange()
  }

  /** Ends the conversation, and keeps its draft and unsent messages until the shopper is back. */
  #endConversation(): void {
    const { draft } = this
    if (this.#shopperChatId)
      this.#unsentByConversation.set(this.#conversationKey, {
        draft,
        outbox: this.#outbox,
        ownTextsWhenLeft: this.#ownTexts,
      })
    this.#socket.close()
    this.#loads.ignorePending()
    this.#isConnected = this.#isUpToDate = false
    this.conversation = undefined
    this.loadFailure = this.refusedMessage = ''
  }

  get #conversationKey(): string {
    return `${this.#shopperChatId} ${this.#storeChatId}`
  }

  #restoreUnsent(): void {
    const {
      draft = '',
      outbox = new Outbox(),
      ownTextsWhenLeft = [],
    } = this.#unsentByConversation.get(this.#conversationKey) ?? {}
    this.draft = draft
    this.#outbox = outbox
    this.#ownTextsWhenLeft = ownTextsWhenLeft
  }

  get #ownTexts(): string[] {
    return this.conversation ? ownTexts(this.conversation.messages) : this.#ownTextsWhenLeft
  }

  /** Requests the conversation again, after it has failed to load. */
  reload(): Promise<void> {
    this.loadFailure = ''
    return this.#loadConversation()
  }

  /**
   * Calls `listener` with the conversation: now, if it has loaded, and after every change. Returns a function
   * that removes the listener.
   */
  onConversationChange(listener: (conversation: ConversationRecord) => void): () => void {
    this.#listeners.add(listener)
    if (this.conversation) listener(this.conversation)
    return () => this.#listeners.delete(listener)
  }

  /**
   * Messages that wait for a connection. As soon as there is a connection, the messages are sent in this
   * order.
   */
  get unsentMessages(): string[] {
    return this.#isUpToDate ? [] : this.#outbox.texts
  }

  /** Sends a message. It appears in the conversation once the server has sent it back. */
  sendMessage(text: string): void {
    const content = text.trim()
    if (!content || !this.#shopperChatId) return
    this.refusedMessage = ''
    this.#outbox.add(content)
    this.#sendOutbox()
  }

  #sendOutbox(): void {
    const { id } = this.conversation ?? {}
    if (!this.#isUpToDate || !id) return
    this.#outbox.send(content =>
      this.#socket.sendMessage({
        message_time: new Date().toISOString(),
        conversation_id: id,
        sender_id: this.#shopperChatId,
        content,
      }),
    )
  }

  async #loadConversation(): Promise<void> {
    const isLatest = this.#loads.start()
    this.#isUpToDate = false
    this.#receivedMessages = []
    const request = orvix().chat.newConversation(this.#storeChatId)
    const answer = await request.catch((failure: CallFailure) => failure)
    if (!isLatest()) return
    if (succeeded(answer) && isRecord(answer.data)) this.#showLoaded(answer.data)
    else {
      if (!this.conversation) this.loadFailure = failureText(answer)
      // A lost request is repeated. A refused request is repeated only if the shopper already sees the
      // conversation: until it has loaded again, the shopper's messages aren't sent.
      if (answer?.result == null || this.conversation)
        setTimeout(() => isLatest() && this.#loadConversation(), RETRY_DELAY_MS)
    }
    announceChange()
  }

  #showLoaded(loaded: ConversationRecord): void {
    const messages = (Array.isArray(loaded.messages) ? loaded.messages : [])
      .filter(isRecord)
      .map(message => this.#normalize(message))
    const received = this.#receivedMessages.filter(
      message =>
        this.#belongsTo(loaded, message) && !messages.some(known => isSameMessage(known, message)),
    )
    this.#outbox.requeueUndelivered(this.#ownTexts, ownTexts(messages))
    this.loadFailure = ''
    this.#isUpToDate = this.#isConnected
    this.#setConversation({ ...loaded, messages: [...messages, ...received] })
    this.#sendOutbox()
  }

  #receive(received: ChatMessageRecord): void {
    const message = this.#normalize(received)
    this.#receivedMessages.push(message)
    const { conversation } = this
    if (!conversation || !this.#belongsTo(conversation, message)) return
    if (message.mine) this.#outbox.remove(message.content ?? '')
    this.#setConversation({
      ...conversation,
      messages: [...(conversation.messages ?? []), message],
    })
    announceChange()
  }

  #normalize(message: ChatMessageRecord): ChatMessageRecord {
    const mine = sameId(message.sender?.entity_id, this.#shopperChatId)
    return { ...message, content: textOf(message.content), mine }
  }

  /**
   * Whether a message belongs to this conversation. The shopper has one connection, which brings the messages
   * of all stores.
   */
  #belongsTo({ id }: ConversationRecord, { conversation_id, sender }: ChatMessageRecord): boolean {
    const from = textOf(sender?.entity_id)
    const isOtherStore = from.endsWith('_merchant') && from !== this.#storeChatId
    return !isOtherStore && (conversation_id == null || sameId(conversation_id, id))
  }

  /** Shows a changed conversation, and tells the listeners. */
  #setConversation(conversation: ConversationRecord): void {
    this.conversation = conversation
    for (const listener of this.#listeners) listener(conversation)
  }
}

export const chatStore = service(() => new ChatStore())

function ownTexts(messages: ChatMessageRecord[] = []): string[] {
  return messages.flatMap(({ mine, content = '' }) => (mine ? [content] : []))
}

function isSameMessage(one: ChatMessageRecord, other: ChatMessageRecord): boolean {
  const identity = ({ sender, content, message_time }: ChatMessageRecord) => [
    sender?.entity_id,
    content,
    message_time,
  ]
  return sameContent(identity(one), identity(other))
}
