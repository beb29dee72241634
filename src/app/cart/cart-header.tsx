/*
 * Draws the header of the cart's widget, with a button for login or logout beside the shopper's
 * picture or initials. The customer service is read afresh on each render and nothing is stored
 * here, so a new sign-in state shows only once the header is rendered again.
 */
import { WidgetHeader } from '../../pieces/widget-header'
import type { BaseCustomerService, CurrentCustomer } from '../../shopper/base-customer-service'
import { initialsOf } from '../../shopper/profile/profile-picture'

interface CartHeaderProps {
  title: string
  customerService: BaseCustomerService<CurrentCustomer>
  onLogin(): void
  onLogout(): void
  onClose(): void
}

export function CartHeader({
  title,
  customerService,
  onLogin,
  onLogout,
  onClose,
}: CartHeaderProps) {
  const isSignedIn = customerService.loggedIn()
  // Without a customer, the empty object keeps this line from throwing: image and name are then
  // undefined.
  const { image, name } = customerService.getCustomer() ?? {}
  return (
    <WidgetHeader merchantName={title} onClose={onClose}>
      {customerService.signInStatus() !== 'unknown' && (
        <div class="header-login">
          {isSignedIn && (
            <span class="pm-face" aria-hidden="true">
              {image ? <img src={image} alt="" /> : initialsOf(name)}
            </span>
          )}
          <button type="button" class="pm-clear-button" onClick={isSignedIn ? onLogout : onLogin}>
            {isSignedIn ? 'Logout' : 'Login'}
          </button>
        </div>
      )}
    </WidgetHeader>
  )
}
