import { because, dataOrThrow } from '../../../client/data-or-throw'
import { orvix } from '../../../client/orvix'
import { messages } from '../../../common/message-service'
import { oneAfterAnother } from '../../../tools/one-after-another'
import { sendAppPing } from '../start/app-pings'
import { push } from './push'

const CHANNELS = ['push_notification', 'sms', 'email'] as const
export type Channel = (typeof CHANNELS)[number]

const NOT_ALLOWED =
  'To turn on push notifications go to your phone settings and allow push notifications for this app'

/**
 * On which ways a store may send its promotions. Its customer chooses for all her phones; whoever is
 * not signed in, for this one alone.
 */
export class PromotionalChannels {
  private chosen: readonly Channel[] = ['push_notification']
  /** Whether notifications reach this phone, whatever she has chosen. */
  private takesPush = false
  private readonly changes = oneAfterAnother()

  constructor(
    private readonly merchantId: string,
    private readonly isCustomer: boolean,
  ) {}

  get offered(): readonly Channel[] {
    return this.isCustomer ? CHANNELS : ['push_notification']
  }

  async load() {
    const [takesPush, stored] = await Promise.all([
      push().receivesPush(),
      this.isCustomer &&
        dataOrThrow(
          orvix().settings.getNotificationPreference(this.merchantId),
          because('Sorry, an error occured while loading notification settings'),
        ),
    ])
    this.takesPush = takesPush
    if (stored) this.chosen = stored.promotional_channels ?? []
  }

  isOn(channel: Channel): boolean {
    return this.chosen.includes(channel) && (channel !== 'push_notification' || this.takesPush)
  }

  async change(channel: Channel, isOn: boolean) {
    // A customer's phone stays known to the store: what she has chosen there says whether it is used.
    const isPhones = channel === 'push_notification' && (isOn || !this.isCustomer)
    const phone = isPhones && this.changePhone(isOn)
    if (this.isCustomer) {
      this.chosen = CHANNELS.filter(one => (one === channel ? isOn : this.chosen.includes(one)))
      await this.changes(() => this.store())
    }
    await phone
  }

  private async store() {
    try {
      await dataOrThrow(
        orvix().settings.updateNotificationPreference([...this.chosen], this.merchantId),
        because('Sorry, an error occured while updating notification settings'),
      )
      messages().success('Notification settings were updated succeesfully.')
    } catch (failure) {
      messages().error(failure)
    }
  }

  private async changePhone(isOn: boolean) {
    this.takesPush = isOn
    if (!isOn) return push().unregister()
    // The store learns where its notifications reach her.
    if (await push().setPush()) return sendAppPing()
    void messages().alert(NOT_ALLOWED)
    this.takesPush = false
  }
}
