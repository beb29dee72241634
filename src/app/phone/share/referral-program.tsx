/*
 * Presents the store's referral program with texts and a code that shareService supplies at each
 * render. The component keeps no state: whether the shopper is signed in decides between a hint
 * and a login button, and also whether the sending buttons can appear. Each of those hands over to
 * the service, which prepares the invitation.
 */
import { customerService } from '../../../shopper/customer-service'
import { Markup } from '../../../view/markup'
import { shareService } from './share-service'

/** The store's rewards for invited friends, the shopper's code, and buttons to send it. */
export function ReferralProgram({ onLogin }: { onLogin(): void }) {
  // A guest gets "?" as the code, hence the login button below it. A signed-in shopper can see "?"
  // too, while no coupon name is known.
  const isSignedIn = customerService().loggedIn()
  // The sending buttons stand beside the content, not inside it. They also need the sharing
  // plugin, so in a browser a signed-in shopper sees the code without them.
  return (
    <>
      <div class="pm-content">
        <div class="pm-stack referral-program">
          <h2>{shareService().getTitle()}</h2>
          <i class="fa fa-heart-full" />
          <h3>Share your code</h3>
          <p class="referral-code" translate={false}>
            {shareService().getCode()}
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
            <Markup text={shareService().getMessage()} />
          </div>
        </div>
      </div>
      {isSignedIn && shareService().isPluginAvaliable() && (
        <div class="referral-ways">
          <button
            type="button"
            class="button-pellmora-outline"
            onClick={() => shareService().email()}
          >
            <i class="fa fa-envelope fa-small" /> Email
          </button>
          <button
            type="button"
            class="button-pellmora-outline"
            onClick={() => shareService().sendSms()}
          >
            <i class="fa fa-comments fa-small" /> Sms
          </button>
          <button type="button" class="button-pellmora-alt" onClick={() => shareService().social()}>
            <i class="fa fa-share fa-small" /> Social
          </button>
        </div>
      )}
    </>
  )
}
