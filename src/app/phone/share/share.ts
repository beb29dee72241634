import { shellPlugin } from '../../../outside/native-shell'
import { customerService } from '../../../shopper/customer-service'
import { showRefusal } from '../../../shopper/show-refusal'
import { withSpinner } from '../../../shopper/with-spinner'
import { inBackground } from '../../../tools/in-background'
import { service } from '../../../tools/service'
import { withTimeout } from '../../../tools/with-timeout'
import { currentStore } from '../store-in-app'

/** Timeout in ms: after it, the invitation is sent without the shopper's code. */
const CODE_TIMEOUT = 5000

/** Lets the shopper invite friends to the store, by text message, by email or with another app. */
class ShareService {
  /** The text of the invitation, with the code of the shopper who is signed in. */
  getCustomerMessage(): string {
    const { name, app_info } = currentStore().merchant
    const invitation = customerService().getInviteMessage()
    return invitation || `I just used ${name}'s app check it out at ${app_info?.unified_link ?? ''}`
  }

  getTitle() {
    return currentStore().merchant.referral_program?.title
  }

  /** The store's text about its rewards, as HTML. */
  getMessage() {
    return currentStore().merchant.referral_program?.message
  }

  getCode(): string {
    return customerService().getCustomer()?.referralProgram?.coupon_name || '?'
  }

  /** False in browsers, which lack the native shell's plug-in. */
  isPluginAvaliable(): boolean {
    return shellPlugin('sharing') !== undefined
  }

  sendSms() {
    return this.send((phone, text) => phone.sms(text))
  }

  email() {
    const subject = `${currentStore().merchant.name} new mobile app!`
    return this.send((phone, text) => phone.email(text, subject))
  }

  social() {
    return this.send((phone, text) => phone.sheet(text))
  }

  private async send(open: (phone: Sharing, text: string) => Promise<unknown>) {
    const phone = shellPlugin('sharing')
    if (!phone) return
    await this.waitForCode()
    await inBackground(showRefusal(open(phone, this.getCustomerMessage())))
  }

  /** Just after a sign-in, the shopper's code is still loading. Without it she gets no reward. */
  private async waitForCode() {
    const { id, referral_program } = currentStore().merchant
    const shopper = customerService()
    if (!referral_program?.enabled || !shopper.loggedIn() || shopper.getInviteMessage()) return
    await withSpinner(() => withTimeout(CODE_TIMEOUT, shopper.getMerchantRelatedInfo({ id })))
  }
}

type Sharing = NonNullable<ReturnType<typeof shellPlugin<'sharing'>>>

export const share = service(() => new ShareService())
