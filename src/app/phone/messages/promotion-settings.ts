import { createErrorFormatter, dataOrThrow } from '../../../client/data-or-throw'
import { orvix } from '../../../client/orvix'
import { messages } from '../../../common/message-service'
import { createSerialRunner } from '../../../tools/create-serial-runner'
import { sendAppPing } from '../start/app-pings'
import { pushManager } from './push-manager'

const CHANNELS = ['push_notification', 'sms', 'email'] as const
export type PromotionalChannel = (typeof CHANNELS)[number]

const PUSH_FORBIDDEN_MESSAGE =
  'To turn on push notifications go to your phone settings and allow push notifications for this app'

/**
 * The channels by which a store may send promotions to the shopper. A customer's choice is stored at the
 * backend, for all their phones. A guest can only turn push notifications on this phone on or off.
 */
export class PromotionSettings {
  private chosen: readonly PromotionalChannel[] = ['push_notification']
  /** Whether this phone receives push notifications, whatever the customer has chosen at the backend. */
  private receivesPush = false
  private readonly runInTurn = createSerialRunner()

  constructor(
    private readonly merchantId: string,
    private readonly isCustomer: boolean,
  ) {}

  get offered(): readonly PromotionalChannel[] {
    return this.isCustomer ? CHANNELS : ['push_notification']
  }

  async load() {
    const [receivesPush, preference] = await Promise.all([
      pushManager().receivesPush(),
      this.isCustomer &&
        dataOrThrow(
          orvix().settings.getNotificationPreference(this.merchantId),
          createErrorFormatter('Sorry, an error occured while loading notification settings'),
        ),
    ])
    this.receivesPush = receivesPush
    if (preference) this.chosen = preference.promotional_channels ?? []
  }

  isOn(channel: PromotionalChannel): boolean {
    return this.chosen.includes(channel) && (channel !== 'push_notification' || this.receivesPush)
  }

  async change(channel: PromotionalChannel, isOn: boolean) {
    // When a customer turns push off, the backend sends no more notifications, so the phone needs no change.
    const changesPhone = channel === 'push_notification' && (isOn || !this.isCustomer)
    const phoneChanged = changesPhone && this.switchPush(isOn)
    if (this.isCustomer) {
      this.chosen = CHANNELS.filter(other =>
        other === channel ? isOn : this.chosen.includes(other),
      )
      await this.runInTurn(() => this.save())
    }
    await phoneChanged
  }

  private async save() {
    try {
      await dataOrThrow(
        orvix().settings.updateNotificationPreference([...this.chosen], this.merchantId),
        createErrorFormatter('Sorry, an error occured while updating notification settings'),
      )
      messages().success('Notification settings were updated succeesfully.')
    } catch (failure) {
      messages().failure(failure)
    }
  }

  private async switchPush(isOn: boolean) {
    this.receivesPush = isOn
    if (!isOn) return pushManager().unregister()
    // The ping tells the backend the phone's push token, without which the store can't send notifications.
    if (await pushManager().setPush()) return sendAppPing()
    void messages().alert(PUSH_FORBIDDEN_MESSAGE)
    this.receivesPush = false
  }
}
