/*
 * Collects the state of the shop and the chat for one page, and applies the changes that are
 * requested there. Both functions work on the same `Shop`, so a shopper who becomes a wholesaler
 * appears as one when the data is next collected.
 */
import type { ChatServer } from './chat-server'
import { type Parameters, textOf } from './parameters'
import { requireFound, type Shop } from './state/shop'

/** Everything that the staff's page shows: chats, gift cards, wholesale shoppers and e-mails. */
export function counterPageData(shop: Shop, chat: ChatServer) {
  const talks = shop.customers.flatMap(({ id, name, conversations }) =>
    [...conversations].map(([store, { messages = [] }]) => ({
      customer: id,
      name,
      store,
      storeName: shop.store(store).name,
      messages: messages.map(({ sender, content }) => ({
        content,
        isOurs: sender?.entity_id === `${store}_merchant`,
      })),
    })),
  )
  // The inner `flatMap` drops orders without a gift, because `gift ?? []` adds nothing to the
  // list.
  const gifts = shop.customers.flatMap(({ itemOrders }) =>
    itemOrders.flatMap(({ gift }) => gift ?? []),
  )
  const wholesalers = shop.customers.map(({ id: customer, name, isWholesaler }) => ({
    customer,
    name,
    isWholesaler,
  }))
  return { talks, gifts, wholesalers, emails: shop.emails, trouble: chat.trouble ?? '' }
}

export type CounterPageData = ReturnType<typeof counterPageData>

/**
 * Sends the store's answer to a shopper, makes the shopper a wholesaler, or switches a chat fault.
 */
export function applyCounterRequest(shop: Shop, chat: ChatServer, request: Parameters): void {
  // `textOf` turns a missing or nested parameter into an empty text, so the conditions below treat
  // both as absent.
  const [id, store, text, trouble] = ['customer', 'store', 'text', 'trouble'].map(name =>
    textOf(request[name]),
  )
  // A customer id takes precedence over `trouble`. An empty request ends in the last branch and
  // heals the chat.
  if (id) {
    const customer = requireFound(
      shop.customers.find(customer => customer.id === id),
      'shopper',
    )
    if (text) chat.say(customer, store!, text)
    else customer.isWholesaler = true
  } else if (trouble === 'cut' || trouble === 'silent') chat.break(trouble)
  else chat.heal()
}
