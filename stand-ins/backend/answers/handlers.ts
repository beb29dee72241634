import type { Handler, Handlers } from '../call'
import type { OperationName } from '../router'
import { cart } from './cart'
import { chat } from './chat'
import { wineClubs } from './clubs'
import { corporateOrders } from './corporate-orders'
import { elements } from './elements'
import { payments } from './item-orders'
import { merchants } from './merchants'
import { orders } from './orders'
import { products } from './products'
import { profile } from './profile'
import { shopper } from './shopper'
import { accountHandlers } from './sign-in'
import { site } from './site'
import { widgetStat } from './statistics'

/** The handlers of all operations. The compiler reports a missing one. */
const handlers: Handlers = {
  ...site,
  ...accountHandlers,
  ...profile,
  ...shopper,
  ...cart,
  ...orders,
  payments,
  wineClubs,
  corporateOrders,
  chat,
  products,
  merchants,
  widgetStat,
  elements,
}

/** The handler of an operation by its full name, such as "merchants.search". */
export function handlerOf(name: OperationName): Handler {
  let found: unknown = handlers
  for (const step of name.split('.')) found = (found as Record<string, unknown>)[step]
  return found as Handler
}
