import type { AccountAnswer } from '../../client/records/customer'
import { type CustomerOrNull, customerStore } from '../../models/customer-store'
import { PaymentMethod } from '../../models/payment-method'
import { asList } from '../../tools/as-list'
import { sameId } from '../../tools/same-id'
import { backendApi } from './backend-api'

/** The customer that `load` has received from the backend; null for a guest, or after a failure. */
let customerFromBackend: CustomerOrNull | undefined
/** The result of `reload`. `customer` is used until the account page sends a newer record than `older`. */
let lastReload: { older: CustomerOrNull | undefined; customer: CustomerOrNull } | undefined

/**
 * The shopper who is signed in. Shoppers sign in on the account page, which then sends their record to this
 * page. Until that record arrives, the backend's answer is used.
 */
export const shopper = {
  async load() {
    if (customerFromBackend || customerStore().getCustomer()) return
    const answer = await backendApi.currentUser().catch(() => undefined)
    customerFromBackend = answer?.customer_user ? customerFromAnswer(answer) : null
  },

  /** Loads the cards and addresses again: the shopper may have changed them on another device. */
  async reload() {
    const older = customerStore().getCustomer()
    const before = this.customer
    const answer = await backendApi.currentUser().catch(() => undefined)
    if (!before || !answer || !sameId(answer.customer_user?.id, before.id)) return
    const now = customerFromAnswer(answer)
    // `creditCards` also contains invoices and gift card balances, which the backend's answer lacks.
    const cards = asList(now?.creditCards)
    const credit = asList(before.creditCards).filter(
      method => !method.isCreditCard() && cards.every(({ token }) => token !== method.token),
    )
    lastReload = {
      older,
      customer: { ...before, ...now, creditCards: [...cards, ...credit] },
    }
  },

  /**
   * Undefined until it is known whether somebody is signed in. Read this in each render and don't keep it,
   * because the shopper can sign out.
   */
  get customer(): CustomerOrNull | undefined {
    const known = customerStore().getCustomer()
    if (lastReload && lastReload.older === known) return lastReload.customer
    return known === undefined ? customerFromBackend : known
  },
}

/** Turns the backend's answer into a customer record like those that the account page sends. */
function customerFromAnswer({ customer_user }: AccountAnswer): CustomerOrNull {
  const { id, email, customer_info, credit_cards } = customer_user
  const { addresses, billing_addresses, ...profile } = customer_info ?? {}
  const allAddresses = [...asList(addresses), ...asList(billing_addresses)]
  const creditCards = asList(credit_cards).map(card => new PaymentMethod(card))
  return { ...profile, id, email, allAddresses, creditCards }
}
