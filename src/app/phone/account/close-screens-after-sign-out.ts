import { customerService } from '../../../shopper/customer-service'
import { markSignOut } from '../../../shopper/mark-sign-out'
import type { Router } from '../../../view/router'
import type { PhoneScreens } from '../app-router'

/**
 * After each sign-out, removes the screens that the shopper has left. The app keeps these screens hidden for
 * the way back, and the next shopper on this phone must not see them.
 */
export function closeScreensAfterSignOut(router: Router<PhoneScreens>) {
  let customerId: string | undefined
  customerService().onChange(customer => {
    const idBefore = customerId
    customerId = customer?.id
    if (!idBefore || idBefore === customerId) return
    router.screens.removeHidden()
    markSignOut()
  })
}
