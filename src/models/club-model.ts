import type { ClubAddonRecord, ClubFulfiller, ClubRecord } from '../client/records/club'
import { money } from '../tools/money'

/** What hosts get of a club to which somebody wants to subscribe. */
const CHECKOUT_FIELDS = [
  'id',
  'name',
  'description',
  'total_amount',
  'amount',
  'display_amount',
  'delivery_fee',
  'tax_amount',
  'subscribed',
  'image',
  'cycle',
  'limited_cycle_options',
  'limited_cycle_enabled',
  'addons',
] as const

export type ClubCheckoutObject = Pick<ClubRecord, (typeof CHECKOUT_FIELDS)[number]>

export interface ClubModel extends Omit<ClubRecord, 'addons' | 'fulfillers'> {}

/** A wine club, with what can be chosen of it. Merchants' own code gets it from the list of clubs. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: all fields of the record are its own
export class ClubModel {
  fulfillers: ClubFulfiller[] = []
  addons: ClubAddonRecord[] = []
  private checkoutObject?: ClubCheckoutObject

  constructor(record: Partial<ClubRecord> = {}) {
    Object.assign(this, record)
    // A store that never had any says so with null.
    this.fulfillers ??= []
    this.addons ??= []
  }

  /** The same record each time, as it was at first. */
  get getCheckoutObject(): ClubCheckoutObject {
    this.checkoutObject ??= Object.fromEntries(
      CHECKOUT_FIELDS.map(field => [field, this[field]]),
    ) as unknown as ClubCheckoutObject
    return this.checkoutObject
  }

  /** What everybody gets who is in the club, and pays. How it comes to her has a line of its own. */
  get getActiveAddons(): ClubAddonRecord[] {
    const { shippingAddon } = this
    return this.addons.filter(
      addon => addon.active && !addon.is_delivery_fee && addon !== shippingAddon,
    )
  }

  get getPriceCycle(): string {
    return `${money(this.total_amount)} / ${this.cycle}`
  }

  get deliveryAddon(): ClubAddonRecord | undefined {
    return this.addons.find(({ is_delivery_fee }) => is_delivery_fee)
  }

  /** Known by its words alone. */
  get shippingAddon(): ClubAddonRecord | undefined {
    return this.addons.find(({ description }) => description === 'Shipping Fee')
  }

  get hasDelivery(): boolean {
    return Boolean(this.deliveryAddon)
  }

  get hasShipping(): boolean {
    return Boolean(this.shippingAddon)
  }

  get isSubscribed(): boolean {
    return Boolean(this.subscribed)
  }

  /** Where there is one store only, nobody has to choose. */
  get hasFulfillers(): boolean {
    return this.fulfillers.length > 1
  }

  /** The plans among which a subscriber chooses. */
  get selectableAddons(): ClubAddonRecord[] {
    return this.addons.filter(({ is_selectable }) => is_selectable)
  }

  get hasSelectableAddons(): boolean {
    return this.selectableAddons.length > 0
  }
}
