import type { ContainerRecord } from './container'

export interface ConversationRecord {
  id: string
  messages?: ChatMessageRecord[]
  [field: string]: unknown
}

export interface ChatMessageRecord {
  /** Missing in some messages. */
  conversation_id?: string
  /** `entity_id` is like "12_customer" for the shopper (by `customer_id`), and "34_merchant" for a store. */
  sender?: { entity_id?: string }
  content?: string
  message_time?: string
  /** Products that the store recommends in the message. */
  container?: ContainerRecord
  /** Whether the shopper wrote the message; set by our pages, not by the backend. */
  mine?: boolean
}

/** A message from the shopper to the store. */
export interface OutgoingMessage {
  conversation_id: string
  /** The shopper's `customer_id` with "_customer" after it. */
  sender_id: string
  content: string
  message_time: string
}
