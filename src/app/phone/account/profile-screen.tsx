import { showAddresses, showCreditCards } from '../../../account/customer-profile-lists'
import { IdentityBarcode } from '../../../common/identity-barcode'
import { customerService } from '../../../shopper/customer-service'
import { loginService } from '../../../shopper/login-service'
import { CustomerProfile } from '../../../shopper/profile/customer-profile'
import { inBackground } from '../../../tools/in-background'
import { appConfig } from '../config/app-config-service'
import { phonePayments } from '../device/phone-payments'
import { currentStore } from '../store-in-app'
import { logOut } from './log-out'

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
        onResetPassword={() =>
          inBackground(loginService().forgotPassword(customer.email, merchant.id))
        }
        onLogout={logOut}
        onShowAddresses={showAddresses}
        onShowCreditCards={() => showCreditCards(phonePayments().scanCard)}
      />
      <div class="pm-stack">
        <IdentityBarcode kind="app" id={appConfig().getParam('bundleId')} />
      </div>
    </div>
  )
}
