import type { ChatServer } from './chat-server'
import { type RequestParameters, textOf } from './parameters'
import { type Database, requireFound } from './state/database'

/** What the page for a store's staff shows: chats, gift cards, e-mails and shoppers. */
export function staffPageData(database: Database, chat: ChatServer) {
  const chats = database.customers.flatMap(({ id, name, conversations }) =>
    [...conversations].map(([storeId, { messages = [] }]) => ({
      customer: id,
      name,
      storeId,
      storeName: database.getStore(storeId).name,
      messages: messages.map(({ sender, content }) => ({
        content,
        isOurs: sender?.entity_id === `${storeId}_merchant`,
      })),
    })),
  )
  const giftCards = database.customers.flatMap(({ ticketAndGiftCardOrders }) =>
    ticketAndGiftCardOrders.flatMap(({ gift }) => gift ?? []),
  )
  const shoppers = database.customers.map(({ id: customer, name, buysWholesale }) => ({
    customer,
    name,
    isWholesaler: buysWholesale,
  }))
  return { chats, giftCards, shoppers, emails: database.guestMessages, chatFault: chat.fault ?? '' }
}

export type StaffPageData = ReturnType<typeof staffPageData>

/**
 * Sends the store's answer to a shopper, lets the shopper buy wholesale, or turns a simulated fault of
 * the chat on or off.
 */
export function applyStaffRequest(
  database: Database,
  chat: ChatServer,
  request: RequestParameters,
): void {
  const [id, storeId, text, fault] = ['customer', 'storeId', 'text', 'chatFault'].map(name =>
    textOf(request[name]),
  )
  if (id) {
    const customer = requireFound(
      database.customers.find(customer => customer.id === id),
      'shopper',
    )
    if (text) chat.sendFromStore(customer, storeId!, text)
    else customer.buysWholesale = true
  } else if (fault === 'cut' || fault === 'silent') chat.break(fault)
  else chat.heal()
}
