import { shellPlugin } from '../../../outside/native-shell'
import { customerService } from '../../../shopper/customer-service'
import { showRefusal } from '../../../shopper/show-refusal'
import { withSpinner } from '../../../shopper/with-spinner'
import { inBackground } from '../../../tools/in-background'
import { service } from '../../../tools/service'
import { withTimeout } from '../../../tools/with-timeout'
import { currentStore } from '../store-in-app'

/** In ms: her friends may also hear of the store without her code. */
const CODE_WITHIN = 5000

/** How a shopper tells her friends of the store, in her own words or in ours. */
class ShareService {
  /** What she has to share, read anew each time: the next shopper has a code of her own. */
  getCustomerMessage(): string {
    const { name, app_info } = currentStore().merchant
    const invitation = customerService().getInviteMessage()
    return invitation || `I just used ${name}'s app check it out at ${app_info?.unified_link ?? ''}`
  }

  getTitle() {
    return currentStore().merchant.referral_program?.title
  }

  /** Markup. */
  getMessage() {
    return currentStore().merchant.referral_program?.message
  }

  getCode(): string {
    return customerService().getCustomer()?.referralProgram?.coupon_name || '?'
  }

  /** Browsers have no plug-in for it. */
  isPluginAvaliable(): boolean {
    return shellPlugin('sharing') !== undefined
  }

  sendSms() {
    return this.by((phone, text) => phone.sms(text))
  }

  email() {
    const subject = `${currentStore().merchant.name} new mobile app!`
    return this.by((phone, text) => phone.email(text, subject))
  }

  social() {
    return this.by((phone, text) => phone.sheet(text))
  }

  private async by(send: (phone: Sharing, text: string) => Promise<unknown>) {
    const phone = shellPlugin('sharing')
    if (!phone) return
    await this.codeIsKnown()
    await inBackground(showRefusal(send(phone, this.getCustomerMessage())))
  }

  /** Just after she has signed in her code is still on its way, and her friends would count for nobody. */
  private async codeIsKnown() {
    const { id, referral_program } = currentStore().merchant
    const shopper = customerService()
    if (!referral_program?.enabled || !shopper.loggedIn() || shopper.getInviteMessage()) return
    await withSpinner(() => withTimeout(CODE_WITHIN, shopper.getMerchantRelatedInfo({ id })))
  }
}

type Sharing = NonNullable<ReturnType<typeof shellPlugin<'sharing'>>>

export const share = service(() => new ShareService())
