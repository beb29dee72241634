import { type CallFailure, succeeded } from '../client/api-result'
import { failureText } from '../client/failure-text'
import { orvix } from '../client/orvix'
import type { ChatMessageRecord, ConversationRecord } from '../client/records/chat'
import { announceChange } from '../tools/changes'
import { LatestOnly } from '../tools/latest-only'
import { lazyService } from '../tools/lazy-service'
import { isRecord, sameContent } from '../tools/same-content'
import { sameId } from '../tools/same-id'
import { toText } from '../tools/to-text'
import { ChatWebSocket } from './chat-web-socket'
import { Outbox } from './outbox'

/** The pause between a failed request for the conversation and the next try. */
const RETRY_DELAY_MS = 5_000

/**
 * The conversation between the signed-in shopper and a store.
 *
 * The server delivers each message to both sides, so the shopper's own messages come back. Until then, a
 * message stays in the outbox. After a lost connection the conversation loads again, and sent messages that
 * are missing there are sent once more.
 */
export class ChatStore {
  /** Undefined until the conversation has loaded. */
  conversation?: ConversationRecord
  /** Why the conversation didn't load, as a text for the shopper. Otherwise empty. */
  loadFailure = ''
  /** A message that the server has refused. Empty as soon as the shopper sends another. */
  refusedMessage = ''
  /** The text that the shopper is typing. */
  draft = ''
  /**
   * Whether the shopper hasn't seen the chat on this page yet. Until they do, the conversation isn't loaded: it
   * can be long, and most shoppers never open the chat. If the store writes meanwhile, it loads.
   */
  #isUnseen = false

  /** The chat server's ids for the shopper, like "12_customer", and for the store, like "34_merchant". */
  #shopperChatId = ''
  #storeChatId = ''
  #outbox = new Outbox()
  /**
   * The shopper's own texts in this conversation when they last left it. If the conversation has more of them
   * when it loads again, these have arrived, and the outbox doesn't send them again.
   */
  #shopperTextsWhenLeft: string[] = []
  /**
   * Drafts and unsent messages of ended conversations, by shopper and store. If a shopper is signed out while
   * writing, their text is there again after the next sign-in.
   */
  readonly #unsentByConversation = new Map<
    string,
    Pick<ChatStore, 'draft'> & { outbox: Outbox; shopperTextsWhenLeft: string[] }
  >()
  #isConnected = false
  /**
   * Whether the conversation has loaded since the web socket connected. Before that, the conversation may lack
   * messages, and the shopper's messages wait in the outbox.
   */
  #isUpToDate = false
  /**
   * Messages that have arrived since the conversation was requested. The loaded conversation may lack them, so
   * they are added to it.
   */
  #messagesSinceRequest: ChatMessageRecord[] = []
  readonly #latestRequest = new LatestOnly()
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
      // An ordinary request can load the conversation even if the web socket doesn't work.
      if (!this.conversation) void this.#loadConversation()
      announceChange()
    },
  })

  /**
   * Starts the conversation of a shopper with a store, and ends the last conversation. Does nothing if both
   * are the same as before. Without a shopper or a store, only ends the last conversation.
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

  /** Lets the conversation wait until `show`. */
  waitUntilShown(): void {
    this.#isUnseen = true
  }

  /** Loads the conversation if it has waited for the shopper. */
  show(): void {
    if (!this.#isUnseen) return
    this.#isUnseen = false
    if (this.#shopperChatId) void this.#loadConversation()
  }

  /** Ends the conversation. Keeps its draft and its unsent messages until the shopper is back. */
  #endConversation(): void {
    const { draft } = this
    if (this.#shopperChatId)
      this.#unsentByConversation.set(this.#conversationKey, {
        draft,
        outbox: this.#outbox,
        shopperTextsWhenLeft: this.#shopperTexts,
      })
    this.#socket.close()
    this.#latestRequest.ignorePending()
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
      shopperTextsWhenLeft = [],
    } = this.#unsentByConversation.get(this.#conversationKey) ?? {}
    this.draft = draft
    this.#outbox = outbox
    this.#shopperTextsWhenLeft = shopperTextsWhenLeft
  }

  get #shopperTexts(): string[] {
    return this.conversation
      ? shopperTextsOf(this.conversation.messages)
      : this.#shopperTextsWhenLeft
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

  /** The messages that wait for a connection, in the order in which they will be sent. */
  get unsentMessages(): string[] {
    return this.#isUpToDate ? [] : this.#outbox.texts
  }

  /** Sends a message, which appears in the conversation when the server has received it. */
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
    if (this.#isUnseen) return
    const isLatest = this.#latestRequest.start()
    this.#isUpToDate = false
    this.#messagesSinceRequest = []
    const request = orvix().chat.newConversation(this.#storeChatId)
    const answer = await request.catch((failure: CallFailure) => failure)
    if (!isLatest()) return
    if (succeeded(answer) && isRecord(answer.data)) this.#showLoaded(answer.data)
    else {
      if (!this.conversation) this.loadFailure = failureText(answer)
      // The request is repeated if no answer came, or if a conversation is already shown. Otherwise the
      // shopper sees an error with a button to try again.
      if (answer?.result == null || this.conversation)
        setTimeout(() => isLatest() && this.#loadConversation(), RETRY_DELAY_MS)
    }
    announceChange()
  }

  #showLoaded(loaded: ConversationRecord): void {
    const messages = (Array.isArray(loaded.messages) ? loaded.messages : [])
      .filter(isRecord)
      .map(message => this.#normalize(message))
    const received = this.#messagesSinceRequest.filter(
      message =>
        this.#canContain(loaded, message) && !messages.some(known => isSameMessage(known, message)),
    )
    this.#outbox.requeueUndelivered(this.#shopperTexts, shopperTextsOf(messages))
    this.loadFailure = ''
    this.#isUpToDate = this.#isConnected
    this.#setConversation({ ...loaded, messages: [...messages, ...received] })
    this.#sendOutbox()
  }

  #receive(received: ChatMessageRecord): void {
    const message = this.#normalize(received)
    if (!this.#isFromOtherStore(message)) this.show()
    this.#messagesSinceRequest.push(message)
    const { conversation } = this
    if (!conversation || !this.#canContain(conversation, message)) return
    if (message.mine) this.#outbox.remove(message.content ?? '')
    this.#setConversation({
      ...conversation,
      messages: [...(conversation.messages ?? []), message],
    })
    announceChange()
  }

  #normalize(message: ChatMessageRecord): ChatMessageRecord {
    const mine = sameId(message.sender?.entity_id, this.#shopperChatId)
    return { ...message, content: toText(message.content), mine }
  }

  /** Needed because the web socket brings the messages of all stores. */
  #canContain({ id }: ConversationRecord, message: ChatMessageRecord): boolean {
    const { conversation_id } = message
    return (
      !this.#isFromOtherStore(message) && (conversation_id == null || sameId(conversation_id, id))
    )
  }

  #isFromOtherStore({ sender }: ChatMessageRecord): boolean {
    const from = toText(sender?.entity_id)
    return from.endsWith('_merchant') && from !== this.#storeChatId
  }

  #setConversation(conversation: ConversationRecord): void {
    this.conversation = conversation
    for (const listener of this.#listeners) listener(conversation)
  }
}

export const chatStore = lazyService(() => new ChatStore())

function shopperTextsOf(messages: ChatMessageRecord[] = []): string[] {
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
