import type { CustomerAnswer } from '../../client/records/customer'
import { customerStore, type KnownCustomer } from '../../models/customer-store'
import { PaymentMethod } from '../../models/payment-method'
import { asList } from '../../tools/as-list'
import { sameId } from '../../tools/same-id'
import { orvixApi } from './orvix-api'

/** The customer according to the backend; null if nobody is signed in there. */
let fromBackend: KnownCustomer | undefined
/**
 * A customer record that was loaded again. It replaces `older`, the record of the account's window, until
 * that window sends another one.
 */
let reloaded: { older: KnownCustomer | undefined; customer: KnownCustomer } | undefined

/**
 * Who is signed in on this page. The account's window decides that. Until it has answered, and on pages
 * without one, the backend's answer counts.
 */
export const shopper = {
  async load() {
    if (fromBackend || customerStore().getCustomer()) return
    const answer = await orvixApi.currentUser().catch(() => undefined)
    fromBackend = answer?.customer_user ? knownCustomer(answer) : null
  },

  /** Loads the shopper's cards and addresses again, which may have changed on another device. */
  async reload() {
    const older = customerStore().getCustomer()
    const before = this.customer
    const answer = await orvixApi.currentUser().catch(() => undefined)
    if (!before || !answer || !sameId(answer.customer_user?.id, before.id)) return
    const now = knownCustomer(answer)
    // Only the account's window knows the shopper's credit at a store, so that is kept.
    const cards = asList(now?.creditCards)
    const credit = asList(before.creditCards).filter(
      method => !method.isCreditCard() && cards.every(({ token }) => token !== method.token),
    )
    reloaded = { older, customer: { ...before, ...now, creditCards: [...cards, ...credit] } }
  },

  /**
   * Undefined until it is known whether somebody is signed in. Read this at each drawing, because the shopper
   * can sign out.
   */
  get customer(): KnownCustomer | undefined {
    const known = customerStore().getCustomer()
    if (reloaded && reloaded.older === known) return reloaded.customer
    return known === undefined ? fromBackend : known
  },
}

/** The backend's answer, in the form in which the account's window sends a customer. */
function knownCustomer({ customer_user }: CustomerAnswer): KnownCustomer {
  const { id, email, customer_info, credit_cards } = customer_user
  const { addresses, billing_addresses, ...profile } = customer_info ?? {}
  const allAddresses = [...asList(addresses), ...asList(billing_addresses)]
  const creditCards = asList(credit_cards).map(card => new PaymentMethod(card))
  return { ...profile, id, email, allAddresses, creditCards }
}
