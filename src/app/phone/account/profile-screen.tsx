import { showAddresses, showCreditCards } from '../../../account/customer-profile-lists'
import { IdentityBarcode } from '../../../common/identity-barcode'
import { customerService } from '../../../shopper/customer-service'
import { loginService } from '../../../shopper/login-service'
import { CustomerProfile } from '../../../shopper/profile/customer-profile'
import { inBackground } from '../../../tools/in-background'
import { appConfig } from '../config/app-config-service'
import { currentStore } from '../current-store'
import { getCardActions } from '../device/card-actions'
import { logOut } from './log-out'

/** The shopper's profile, and the barcode by which the store's till recognises the shopper. */
export function ProfileScreen() {
  const { merchant } = currentStore()
  const customer = customerService().getCustomer()
  // After a sign-out, this screen may be drawn once more before it closes.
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
        onShowCreditCards={() => showCreditCards(getCardActions().scanCard)}
      />
      <div class="pm-stack">
        <IdentityBarcode kind="app" id={appConfig().getParam('bundleId')} />
      </div>
    </div>
  )
}
