/*
 * Joins the handler groups of the neighbouring modules into one tree and finds a handler in it by
 * its dotted name. Groups that are spread add their keys at the top level; the others sit under a
 * key of their own. The keys must match the operation names, because the lookup follows them step
 * by step.
 */
import type { Handler, Handlers } from '../call'
import type { OperationName } from '../router'
import { cartHandlers } from './cart'
import { chatHandlers } from './chat'
import { clubHandlers } from './clubs'
import { corporateOrderHandlers } from './corporate-orders'
import { customElementHandlers } from './elements'
import { favoriteAndRecipeHandlers } from './favorites-and-recipes'
import { merchantHandlers } from './merchants'
import { orderHandlers } from './orders'
import { productHandlers } from './products'
import { profileHandlers } from './profile'
import { accountHandlers } from './sign-in'
import { siteHandlers } from './site'
import { statisticsHandlers } from './statistics'
import { ticketAndGiftCardHandlers } from './tickets-and-gift-cards'

const handlers: Handlers = {
  ...siteHandlers,
  ...accountHandlers,
  ...profileHandlers,
  ...favoriteAndRecipeHandlers,
  ...cartHandlers,
  ...orderHandlers,
  payments: ticketAndGiftCardHandlers,
  wineClubs: clubHandlers,
  corporateOrders: corporateOrderHandlers,
  chat: chatHandlers,
  products: productHandlers,
  merchants: merchantHandlers,
  widgetStat: statisticsHandlers,
  elementCalls: customElementHandlers,
}

/** Finds the function that answers a call, by the call's full name, such as "merchants.search". */
export function handlerOf(name: OperationName): Handler {
  // "elementCalls.forms.getForm" takes three steps down the tree. The casts switch off type checks
  // here, so a wrong last step would give undefined and a wrong earlier one would throw.
  let found: unknown = handlers
  for (const step of name.split('.')) found = (found as Record<string, unknown>)[step]
  return found as Handler
}
