import { shellPlugin } from '../../../outside/native-shell'
import { customerService } from '../../../shopper/customer-service'
import { withErrorMessage } from '../../../shopper/with-error-message'
import { withSpinner } from '../../../shopper/with-spinner'
import { inBackground } from '../../../tools/in-background'
import { lazyService } from '../../../tools/lazy-service'
import { waitAtMost } from '../../../tools/wait-at-most'
import { currentStore } from '../current-store'

/** If the shopper's referral code hasn't loaded after this time, the invitation is sent without the code. */
const REFERRAL_CODE_TIMEOUT_MS = 5000

/**
 * Lets the shopper invite friends to the store, by text message, by email or with another app. If a friend
 * orders with the shopper's referral code, the store rewards the shopper.
 */
class ShareService {
  /** The text of the shopper's invitation to friends, with their referral code if they have one. */
  getCustomerMessage(): string {
    const { name, app_info } = currentStore().merchant
    const invitation = customerService().getInviteMessage()
    return invitation || `I just used ${name}'s app check it out at ${app_info?.unified_link ?? ''}`
  }

  /** The title of the store's rewards, like "Give $10, get $10". */
  getTitle() {
    return currentStore().merchant.referral_program?.title
  }

  /** The store's text that explains its rewards, as HTML. */
  getMessage() {
    return currentStore().merchant.referral_program?.message
  }

  /** The shopper's referral code, which friends enter like a coupon. "?" for a guest. */
  getCode(): string {
    return customerService().getCustomer()?.referralProgram?.coupon_name || '?'
  }

  /** Whether the app can send invitations. Always false in a browser. */
  isPluginAvaliable(): boolean {
    return shellPlugin('sharing') !== undefined
  }

  sendSms() {
    return this.send((plugin, text) => plugin.sms(text))
  }

  /** Opens an email with the invitation. */
  email() {
    const subject = `${currentStore().merchant.name} new mobile app!`
    return this.send((plugin, text) => plugin.email(text, subject))
  }

  /** Opens the phone's list of apps, like messengers, that can send the invitation. */
  social() {
    return this.send((plugin, text) => plugin.sheet(text))
  }

  private async send(open: (plugin: SharingPlugin, text: string) => Promise<unknown>) {
    const plugin = shellPlugin('sharing')
    if (!plugin) return
    await this.waitForCode()
    await inBackground(withErrorMessage(open(plugin, this.getCustomerMessage())))
  }

  /** Just after a sign-in, the referral code is still loading. Without it the shopper gets no reward. */
  private async waitForCode() {
    const { id, referral_program } = currentStore().merchant
    const shopper = customerService()
    if (!referral_program?.enabled || !shopper.loggedIn() || shopper.getInviteMessage()) return
    await withSpinner(() =>
      waitAtMost(REFERRAL_CODE_TIMEOUT_MS, shopper.getMerchantRelatedInfo({ id })),
    )
  }
}

type SharingPlugin = NonNullable<ReturnType<typeof shellPlugin<'sharing'>>>

export const shareService = lazyService(() => new ShareService())
