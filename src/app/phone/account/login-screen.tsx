import { getMerchantLogo } from '../../../common/get-merchant-logo'
import { CustomerLogin } from '../../../shopper/sign-in/customer-login'
import { CustomerRegister } from '../../../shopper/sign-up/customer-register'
import { inBackground } from '../../../tools/in-background'
import { appConfig } from '../config/app-config-service'
import { nativeShell } from '../device/native-shell-service'
import { phoneStates } from '../phone-states'
import { currentStore } from '../store-in-app'
import { signInRedirect } from './sign-in-redirect'

const enter = () => inBackground(signInRedirect().leaveSignIn())

/** One takes the other's place: who has signed in finds neither on her way back. */
const turnTo = (screen: 'login' | 'register') => () =>
  inBackground(phoneStates().go(screen, {}, { replace: true }))

/** Lets a shopper in with her account. */
export function LoginScreen() {
  const { merchant } = currentStore()
  return (
    <div class="pm-content">
      <CustomerLogin
        merchantId={merchant.id}
        logo={getMerchantLogo(merchant)}
        signupMessage={appConfig().getParam('signupMessage')}
        allowAppleLogin={nativeShell().isIos() && appConfig().getParam('appleSignInEnabled')}
        onLogin={enter}
        onGoToRegister={turnTo('register')}
      />
    </div>
  )
}

/** Lets her in with a new one. */
export function RegisterScreen() {
  const { merchant } = currentStore()
  return (
    <div class="pm-content">
      <h1 class="pm-unseen">Sign Up</h1>
      <CustomerRegister
        merchantId={merchant.id}
        logo={getMerchantLogo(merchant)}
        onRegister={enter}
        onClose={turnTo('login')}
      />
    </div>
  )
}
