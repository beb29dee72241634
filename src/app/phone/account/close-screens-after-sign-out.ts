import { customerService } from '../../../shopper/customer-service'
import type { Router } from '../../../view/router'
import type { PhoneStates } from '../phone-states'

/**
 * A screen that the shopper has left stays in the page, hidden, so that "back" shows it again. After each
 * sign-out this function removes all hidden screens, because the next shopper on this phone must not see
 * them.
 */
export function closeScreensAfterSignOut(states: Router<PhoneStates>) {
  let customerId: string | undefined
  customerService().onChange(customer => {
    const idBefore = customerId
    customerId = customer?.id
    if (idBefore && idBefore !== customerId) states.screens.removeHidden()
  })
}
