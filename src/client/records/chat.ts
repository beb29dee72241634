import type { ContainerRecord } from './container'

export interface ConversationRecord {
  id: string
  messages?: ChatMessageRecord[]
  [field: string]: unknown
}

export interface ChatMessageRecord {
  sender?: { entity_id?: string }
  content?: string
  message_time?: string
  container?: ContainerRecord
  /** Written by the shopper; found out by this system. */
  mine?: boolean
}
