import type { ContainerRecord } from './container'

export interface ConversationRecord {
  id: string
  messages?: ChatMessageRecord[]
  [field: string]: unknown
}

export interface ChatMessageRecord {
  /** Missing in some messages. */
  conversation_id?: string
  sender?: { entity_id?: string }
  content?: string
  message_time?: string
  container?: ContainerRecord
  /** Whether the shopper wrote the message; set by this system, not by the backend. */
  mine?: boolean
}

/** A message from the shopper to the store. */
export interface OutgoingMessage {
  conversation_id: string
  sender_id: string
  content: string
  message_time: string
}
