/*
 * Shows the signed-in customer's profile for the current store and connects its buttons to the
 * app's services. The customer and the store are read anew at each render, and a password reset
 * uses the customer's own email together with this store's id. Without a customer nothing is
 * drawn.
 */
import { showAddresses, showCreditCards } from '../../account/customer-profile-lists'
import { customerService } from '../../shopper/customer-service'
import { loginService } from '../../shopper/login-service'
import { CustomerProfile } from '../../shopper/profile/customer-profile'
import { unheard } from '../../tools/unheard'
import { logOut } from './log-out'
import { currentStore } from './store-in-app'

/** What the shopper has at the store, and can change. */
export function ProfileScreen() {
  const { merchant } = currentStore()
  const customer = customerService().getCustomer()
  // She is being led home.
  if (!customer) return null
  return (
    <div class="pm-content">
      <CustomerProfile
        customer={customer}
        merchant={merchant}
        onResetPassword={() => unheard(loginService().forgotPassword(customer.email, merchant.id))}
        onLogout={logOut}
        onShowAddresses={showAddresses}
        onShowCreditCards={showCreditCards}
      />
    </div>
  )
}
