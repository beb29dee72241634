import type { ContainerRecord } from './container'

export interface ConversationRecord {
  id: string
  messages?: ChatMessageRecord[]
  [field: string]: unknown
}

export interface ChatMessageRecord {
  /** Not every message says it. */
  conversation_id?: string
  sender?: { entity_id?: string }
  content?: string
  message_time?: string
  container?: ContainerRecord
  /** Written by the shopper; found out by this system. */
  mine?: boolean
}

/** What the shopper writes, on its way to the store. */
export interface OutgoingMessage {
  conversation_id: string
  sender_id: string
  content: string
  message_time: string
}
