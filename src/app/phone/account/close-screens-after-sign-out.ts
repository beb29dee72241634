import { customerService } from '../../../shopper/customer-service'
import type { States } from '../../../view/states'
import type { PhoneStates } from '../phone-states'

/** Removes the hidden screens when a shopper signs out, because the next one must not see them. */
export function closeScreensAfterSignOut(states: States<PhoneStates>) {
  let customerId: string | undefined
  customerService().onChange(customer => {
    const idBefore = customerId
    customerId = customer?.id
    if (idBefore && idBefore !== customerId) states.screens.removeHidden()
  })
}
