import { plugIn } from '../../../outside/native-shell'
import { customerService } from '../../../shopper/customer-service'
import { said } from '../../../shopper/said'
import { service } from '../../../tools/service'
import { unheard } from '../../../tools/unheard'
import { currentStore } from '../store-in-app'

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
    return plugIn('sharing') !== undefined
  }

  sendSms() {
    return this.by(phone => phone.sms(this.getCustomerMessage()))
  }

  email() {
    const subject = `${currentStore().merchant.name} new mobile app!`
    return this.by(phone => phone.email(this.getCustomerMessage(), subject))
  }

  social() {
    return this.by(phone => phone.sheet(this.getCustomerMessage()))
  }

  private async by(send: (phone: Sharing) => Promise<unknown>) {
    const phone = plugIn('sharing')
    if (phone) await unheard(said(send(phone)))
  }
}

type Sharing = NonNullable<ReturnType<typeof plugIn<'sharing'>>>

export const share = service(() => new ShareService())
