import type { AddressRecord } from '../../../src/client/records/address'
import type { CartSyncItem } from '../../../src/client/records/cart'
import type { ConversationRecord } from '../../../src/client/records/chat'
import type { SubscriptionDetailsRecord } from '../../../src/client/records/club'
import type { CorporateOrderRecord } from '../../../src/client/records/corporate-order'
import type { SentOrderRecord } from '../../../src/client/records/item-order'
import type { HistoryOrderRecord } from '../../../src/client/records/order'
import type { PaymentMethodRecord } from '../../../src/client/records/payment-method'

/** The carts of one shopper, by store. */
export type Carts = Map<string, CartSyncItem[]>

/** An order of tickets or a gift card, which shoppers buy without a cart. */
interface TicketOrGiftCardOrder {
  /** The event whose tickets were bought, such as "event-loire-tasting". Missing for a gift card. */
  eventReference?: string
  order: SentOrderRecord
  gift?: SentGiftCard
}

export interface SentGiftCard {
  code: string
  recipientName: string
  email: string
  notes: string
}

/** A shopper's membership of a wine club. */
interface Membership extends SubscriptionDetailsRecord {
  /** What the shopper chose when joining the club. Only tests read this. */
  signUpChoices?: { from: string; plan?: string; cycles: number; gift?: string }
}

/** A company's order of the same gifts for many people. */
export interface CorporateOrder {
  storeId: string
  record: CorporateOrderRecord
  /** The products that each person gets, such as "2 delorvaux-brut". Set when the order is placed. */
  gifts?: string[]
  /** The price of all gifts, in dollars. Set when the order is placed. */
  total?: number
}

/** A shopper with an account, and all that the backend keeps for them. */
export class Customer {
  readonly id = crypto.randomUUID()
  /** The id of the shopper's `customer_info` record. In chats, the shopper has this id in place of `id`. */
  readonly customerInfoId = crypto.randomUUID()
  name = ''
  email = ''
  phone = ''
  dateOfBirth = ''
  password?: string
  image?: string

  readonly addresses: AddressRecord[] = []
  readonly billingAddresses: AddressRecord[] = []
  readonly cards: PaymentMethodRecord[] = []

  readonly carts: Carts = new Map()
  /** The ids of favourite products. */
  readonly favorites = new Set<string>()
  /** Events with tickets are missing here: they are in `ticketAndGiftCardOrders`. */
  readonly attendedFreeEventIds = new Set<string>()
  /** Past orders by store, the newest first. */
  readonly orders = new Map<string, HistoryOrderRecord[]>()
  /** The newest order first. */
  readonly ticketAndGiftCardOrders: TicketOrGiftCardOrder[] = []
  /** By the club's id. */
  readonly clubMemberships = new Map<string, Membership>()
  /** Chats, by store. */
  readonly conversations = new Map<string, ConversationRecord>()
  /** Store credit in cents, by store. */
  readonly storeCredits = new Map<string, number>()
  buysWholesale = false
  /** How each store may send advertising to the shopper, such as by e-mail. */
  readonly offerChannels = new Map<string, string[]>()

  /** The newest order first. */
  readonly corporateOrders: CorporateOrder[] = []

  /** Returns the shopper's chat with a store. If there is none, a new chat begins with a greeting. */
  openConversation(storeId: string, now = new Date()): ConversationRecord {
    const existing = this.conversations.get(storeId)
    if (existing) return existing
    const greeting = {
      sender: { entity_id: `${storeId}_merchant` },
      content: 'Hello! What are you cooking tonight?',
      message_time: now.toISOString(),
    }
    const conversation = { id: crypto.randomUUID(), messages: [greeting] }
    this.conversations.set(storeId, conversation)
    return conversation
  }

  /** The digits of the barcode that the shopper shows at a store's till. */
  get barcode(): string {
    return String(Number.parseInt(this.customerInfoId.slice(0, 8), 16))
      .padStart(12, '4')
      .slice(0, 12)
  }

  constructor(
    fields: Partial<Pick<Customer, 'name' | 'email' | 'phone' | 'dateOfBirth' | 'password'>>,
  ) {
    Object.assign(this, fields)
  }
}
