import { customerService } from '../../../shopper/customer-service'
import type { States } from '../../../view/states'
import type { PhoneStates } from '../phone-states'

/** Whoever signs out, or is signed out, takes along what she has left open. */
export function closeScreensAfterSignOut(states: States<PhoneStates>) {
  let known: string | undefined
  customerService().onChange(customer => {
    const before = known
    known = customer?.id
    if (before && before !== known) states.screens.removeHidden()
  })
}
