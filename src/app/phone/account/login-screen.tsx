/*
 * Wraps the shared sign-in and sign-up forms as two screens of the phone app. Each takes the
 * current store's id and logo, and success in either one leads to the same redirect, which opens
 * the screen remembered for after the sign-in. Moving between the two replaces the history entry
 * instead of adding one.
 */
import { getMerchantLogo } from '../../../common/get-merchant-logo'
import { StepBack } from '../../../pieces/step-back'
import { CustomerLogin } from '../../../shopper/sign-in/customer-login'
import { CustomerRegister } from '../../../shopper/sign-up/customer-register'
import { inBackground } from '../../../tools/in-background'
import { appRouter } from '../app-router'
import { appConfig } from '../config/app-config-service'
import { currentStore } from '../current-store'
import { nativeShell } from '../device/native-shell-service'
import { signInRedirect } from './sign-in-redirect'

const leaveSignIn = () => inBackground(signInRedirect().leaveSignIn())

/** Changes between sign-in and sign-up. Both share a history entry, so that a later "back" skips both. */
const switchTo = (screen: 'login' | 'register') => () =>
  inBackground(appRouter().go(screen, {}, { replace: true }))

/**
 * The Apple button needs both conditions: the app runs on iOS, and its configuration has
 * `appleSignInEnabled` turned on.
 */
export function LoginScreen() {
  const { merchant } = currentStore()
  return (
    <div class="pm-content">
      <CustomerLogin
        merchantId={merchant.id}
        logo={getMerchantLogo(merchant)}
        signupMessage={appConfig().getParam('signupMessage')}
        allowAppleLogin={nativeShell().isIos() && appConfig().getParam('appleSignInEnabled')}
        onLogin={leaveSignIn}
        onGoToRegister={switchTo('register')}
      />
    </div>
  )
}

/**
 * The step back and the form's own `onClose` do the same: they return to the sign-in without
 * adding to the history.
 */
export function RegisterScreen() {
  const { merchant } = currentStore()
  return (
    <div class="pm-content">
      <h1 class="pm-unseen">Sign Up</h1>
      {/* Who has mistyped the email address gets here, and goes back to correct it. */}
      <StepBack onBack={switchTo('login')} />
      <CustomerRegister
        merchantId={merchant.id}
        logo={getMerchantLogo(merchant)}
        onRegister={leaveSignIn}
        onClose={switchTo('login')}
      />
    </div>
  )
}
