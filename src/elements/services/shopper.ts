import type { CustomerAnswer } from '../../client/records/customer'
import { customerStore, type KnownCustomer } from '../../models/customer-store'
import { PaymentMethod } from '../../models/payment-method'
import { asList } from '../../tools/as-list'
import { orvixApi } from './orvix-api'

/** Whom the backend has told; null when it knows nobody. */
let answered: KnownCustomer | undefined

/**
 * Who shops on this page. The account's own window has the last word; until it speaks, and on pages
 * without one, the backend tells who was signed in.
 */
export const shopper = {
  async look() {
    if (answered || customerStore().getCustomer()) return
    const answer = await orvixApi.currentUser().catch(() => undefined)
    answered = answer?.customer_user ? copyOf(answer) : null
  },

  /** Undefined until it is known. To be asked whenever something is drawn: she may leave. */
  get customer(): KnownCustomer | undefined {
    const known = customerStore().getCustomer()
    return known === undefined ? answered : known
  },
}

/** As the account's window would tell her. */
function copyOf({ customer_user }: CustomerAnswer): KnownCustomer {
  const { id, email, customer_info, credit_cards } = customer_user
  const { addresses, billing_addresses, ...profile } = customer_info ?? {}
  const allAddresses = [...asList(addresses), ...asList(billing_addresses)]
  const creditCards = asList(credit_cards).map(card => new PaymentMethod(card))
  return { ...profile, id, email, allAddresses, creditCards }
}
