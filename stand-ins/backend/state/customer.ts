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

/** Tickets or a gift card, bought without a cart. */
interface ItemOrder {
  /** By which tickets are found again; gift cards have none. */
  reference?: string
  order: SentOrderRecord
  gift?: SentGift
}

/** A gift card on its way to whoever gets it. */
export interface SentGift {
  code: string
  to: string
  email: string
  notes: string
}

/** A place in a club. */
interface Membership extends SubscriptionDetailsRecord {
  /** What nobody is told about it later. */
  wishes?: { from: string; plan?: string; cycles: number; gift?: string }
}

/** Something for many people. */
export interface CompanyOrder {
  store: string
  order: CorporateOrderRecord
  /** What each of them gets, as in "2 delorvaux-brut", once it is placed. */
  gifts?: string[]
  /** In dollars. */
  total?: number
}

/** A shopper with an account, and all that the backend keeps for them. */
export class Customer {
  readonly id = crypto.randomUUID()
  readonly infoId = crypto.randomUUID()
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
  readonly favorites = new Set<string>()
  readonly attending = new Set<string>()
  /** The newest first, by store. */
  readonly orders = new Map<string, HistoryOrderRecord[]>()
  readonly itemOrders: ItemOrder[] = []
  readonly subscriptions = new Map<string, Membership>()
  readonly conversations = new Map<string, ConversationRecord>()
  /** Store credit in cents, by store. */
  readonly credit = new Map<string, number>()
  /** The stores know her as one. */
  isWholesaler = false
  /** Ways to be told about offers, by store. */
  readonly channels = new Map<string, string[]>()

  /** Gifts to many people, the newest first. */
  readonly companyOrders: CompanyOrder[] = []

  /** A shopper and a store have one; the store begins it. */
  conversationWith(store: string, now = new Date()): ConversationRecord {
    const known = this.conversations.get(store)
    if (known) return known
    const greeting = {
      sender: { entity_id: `${store}_merchant` },
      content: 'Hello! What are you cooking tonight?',
      message_time: now.toISOString(),
    }
    const conversation = { id: crypto.randomUUID(), messages: [greeting] }
    this.conversations.set(store, conversation)
    return conversation
  }

  /** Shown at the till, so that a purchase in the store counts. */
  get barcode(): string {
    return String(Number.parseInt(this.infoId.slice(0, 8), 16))
      .padStart(12, '4')
      .slice(0, 12)
  }

  constructor(
    known: Partial<Pick<Customer, 'name' | 'email' | 'phone' | 'dateOfBirth' | 'password'>>,
  ) {
    Object.assign(this, known)
  }
}
