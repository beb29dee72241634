import type { ConversationRecord } from '../../../src/client/records/chat'
import type { Call, Handlers } from '../call'
import { found } from '../state/shop'

export const chat: Handlers['chat'] = {
  getConversations: call => {
    const conversation = call.customer.conversations.get(storeOf(call.text('participant_id')))
    return conversation ? [conversation] : []
  },
  getConversation: call => {
    const conversations = [...call.customer.conversations.values()]
    return found(
      conversations.find(({ id }) => id === call.segment('conversation_id')),
      'conversation',
    )
  },
  // A shopper and a store have one conversation; asking for a new one goes on with it.
  newConversation: call => {
    const store = call.shop.store(storeOf(call.texts('participant_ids')[0] ?? '')).id
    const { conversations } = call.customer
    const conversation = conversations.get(store) ?? greeting(call, store)
    conversations.set(store, conversation)
    return conversation
  },
  newEmailMessage: call => {
    const [name, email, text] = ['name', 'email', 'message'].map(field => call.needed(field))
    call.shop.emails.push({ name: name!, email: email!, text: text! })
    return { id: crypto.randomUUID() }
  },
}

/** Stores take part under "<id>_merchant". */
function storeOf(participant: string): string {
  return participant.replace(/_merchant$/, '')
}

function greeting(call: Call, store: string): ConversationRecord {
  return {
    id: crypto.randomUUID(),
    messages: [
      {
        sender: { entity_id: `${store}_merchant` },
        content: 'Hello! What are you cooking tonight?',
        message_time: call.now.toISOString(),
      },
    ],
  }
}
