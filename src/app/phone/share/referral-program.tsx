import { customerService } from '../../../shopper/customer-service'
import { Markup } from '../../../view/markup'
import { share } from './share'

/** The store's rewards for invited friends, the shopper's code, and buttons to send it. */
export function ReferralProgram({ onLogin }: { onLogin(): void }) {
  const isSignedIn = customerService().loggedIn()
  return (
    <>
      <div class="pm-content">
        <div class="pm-stack referral-program">
          <h2>{share().getTitle()}</h2>
          <i class="fa fa-heart-full" />
          <h3>Share your code</h3>
          <p class="referral-code" translate={false}>
            {share().getCode()}
          </p>
          {isSignedIn ? (
            <p>Tell your friends to use this code at checkout page</p>
          ) : (
            <p>
              <button type="button" class="pm-clear-button pm-primary-color" onClick={onLogin}>
                Login
              </button>{' '}
              to get your code
            </p>
          )}
          <div class="referral-message">
            <Markup text={share().getMessage()} />
          </div>
        </div>
      </div>
      {isSignedIn && share().isPluginAvaliable() && (
        <div class="referral-ways">
          <button type="button" class="button-pellmora-outline" onClick={() => share().email()}>
            <i class="fa fa-envelope fa-small" /> Email
          </button>
          <button type="button" class="button-pellmora-outline" onClick={() => share().sendSms()}>
            <i class="fa fa-comments fa-small" /> Sms
          </button>
          <button type="button" class="button-pellmora-alt" onClick={() => share().social()}>
            <i class="fa fa-share fa-small" /> Social
          </button>
        </div>
      )}
    </>
  )
}
