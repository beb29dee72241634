import type { AccountAnswer } from '../../client/records/customer'
import { type CustomerOrNull, customerStore } from '../../models/customer-store'
import { PaymentMethod } from '../../models/payment-method'
import { asList } from '../../tools/as-list'
import { sameId } from '../../tools/same-id'
import { backendApi } from './backend-api'

/**
 * The customer according to the backend; null for a guest. Used only until the account's window, the page in
 * which shoppers sign in, has sent a customer. On merchants' sites that page is in a frame.
 */
let customerFromBackend: CustomerOrNull | undefined
/**
 * The customer record that `reload` has fetched, and the older record that the account's window had sent
 * before. The fetched record is used until that window sends another one.
 */
let lastReload: { older: CustomerOrNull | undefined; customer: CustomerOrNull } | undefined

/**
 * Who is signed in on this page. The account's window decides that. Until it has answered, and on pages
 * without such a window, the backend's answer counts.
 */
export const shopper = {
  async load() {
    if (customerFromBackend || customerStore().getCustomer()) return
    const answer = await backendApi.currentUser().catch(() => undefined)
    customerFromBackend = answer?.customer_user ? customerFromAnswer(answer) : null
  },

  /**
   * Loads the shopper's cards and addresses again, because the shopper may have changed them on another
   * device.
   */
  async reload() {
    const older = customerStore().getCustomer()
    const before = this.customer
    const answer = await backendApi.currentUser().catch(() => undefined)
    if (!before || !answer || !sameId(answer.customer_user?.id, before.id)) return
    const now = customerFromAnswer(answer)
    // The backend's answer lacks the shopper's credit at a store, which is in the same list as the cards. So
    // the known credit is kept.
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

/** Turns the backend's answer into a customer record, in the form that the account's window sends. */
function customerFromAnswer({ customer_user }: AccountAnswer): CustomerOrNull {
  const { id, email, customer_info, credit_cards } = customer_user
  const { addresses, billing_addresses, ...profile } = customer_info ?? {}
  const allAddresses = [...asList(addresses), ...asList(billing_addresses)]
  const creditCards = asList(credit_cards).map(card => new PaymentMethod(card))
  return { ...profile, id, email, allAddresses, creditCards }
}
