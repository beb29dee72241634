import type { CustomerAnswer } from '../../client/records/customer'
import { customerStore, type KnownCustomer } from '../../models/customer-store'
import { PaymentMethod } from '../../models/payment-method'
import { asList } from '../../tools/as-list'
import { sameId } from '../../tools/same-id'
import { orvixApi } from './orvix-api'

/** Whom the backend has told; null when it knows nobody. */
let answered: KnownCustomer | undefined
/** What the backend has told since the account's window spoke last, and whom that told of. */
let newer: { than: KnownCustomer | undefined; customer: KnownCustomer } | undefined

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

  /** She may have changed her cards and addresses on another device, of which no window here knows. */
  async lookAgain() {
    const than = customerStore().getCustomer()
    const before = this.customer
    const answer = await orvixApi.currentUser().catch(() => undefined)
    if (!before || !answer || !sameId(answer.customer_user?.id, before.id)) return
    const now = copyOf(answer)
    // Of her credit at a store only the account's window tells.
    const cards = asList(now?.creditCards)
    const credit = asList(before.creditCards).filter(
      method => !method.isCreditCard() && cards.every(({ token }) => token !== method.token),
    )
    newer = { than, customer: { ...before, ...now, creditCards: [...cards, ...credit] } }
  },

  /** Undefined until it is known. To be asked whenever something is drawn: she may leave. */
  get customer(): KnownCustomer | undefined {
    const known = customerStore().getCustomer()
    if (newer && newer.than === known) return newer.customer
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
