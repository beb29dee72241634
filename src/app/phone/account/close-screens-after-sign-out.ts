import { customerService } from '../../../shopper/customer-service'
import type { States } from '../../../view/states'
import type { PhoneStates } from '../phone-states'

/**
 * The app keeps screens that the shopper has left, hidden, for the way back. When she signs out, this removes
 * them, because the next shopper on this phone must not see them.
 */
export function closeScreensAfterSignOut(states: States<PhoneStates>) {
  let customerId: string | undefined
  customerService().onChange(customer => {
    const idBefore = customerId
    customerId = customer?.id
    if (idBefore && idBefore !== customerId) states.screens.removeHidden()
  })
}
