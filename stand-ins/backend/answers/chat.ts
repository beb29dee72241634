/*
 * Finds or opens a customer's conversations with stores, and stores messages sent with a name and
 * email in a list shared by the whole database. Conversations are keyed by store id, so a
 * participant id loses its suffix before the lookup.
 */
import type { Handlers } from '../call'
import { requireFound } from '../state/database'

export const chatHandlers: Handlers['chat'] = {
  getConversations: call => {
    const conversation = call.customer.conversations.get(storeIdOf(call.text('participant_id')))
    return conversation ? [conversation] : []
  },
  getConversation: call => {
    // The map's keys are store ids, so finding a conversation by its own id means searching the
    // values.
    const conversations = [...call.customer.conversations.values()]
    return requireFound(
      conversations.find(({ id }) => id === call.pathValue('conversation_id')),
      'conversation',
    )
  },
  newConversation: call => {
    const storeId = call.database.getStore(storeIdOf(call.texts('participant_ids')[0] ?? '')).id
    return call.customer.openConversation(storeId, call.now)
  },
  newEmailMessage: call => {
    const storeId = call.database.getStore(call.requiredText('recipient_id')).id
    const [name, email, text] = ['name', 'email', 'message'].map(field => call.requiredText(field))
    call.database.guestMessages.push({ storeId, name: name!, email: email!, text: text! })
    return { id: crypto.randomUUID() }
  },
}

/** Reads a store's id from "<id>_merchant", which names the store in a chat. */
function storeIdOf(participant: string): string {
  return participant.replace(/_merchant$/, '')
}
