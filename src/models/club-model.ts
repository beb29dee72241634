import type { ClubAddonRecord, ClubFulfiller, ClubRecord } from '../client/records/club'
import { formatMoney } from '../tools/money'

/** The fields of a club that merchants' pages get when a shopper wants to subscribe. */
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

export type ClubCheckoutFields = Pick<ClubRecord, (typeof CHECKOUT_FIELDS)[number]>

export interface ClubModel extends Omit<ClubRecord, 'addons' | 'fulfillers'> {}

/** A wine club. Merchants' own code also reads its fields, so their names must stay. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the constructor copies the record's fields
export class ClubModel {
  /** The stores from which a member can get the club's wines. */
  fulfillers: ClubFulfiller[] = []
  addons: ClubAddonRecord[] = []
  private checkoutFields?: ClubCheckoutFields

  constructor(record: Partial<ClubRecord> = {}) {
    Object.assign(this, record)
    // The backend sends null for a list if the club never had any entries in it.
    this.fulfillers ??= []
    this.addons ??= []
  }

  /**
   * A copy of the club as plain data, for a merchant's own checkout. It is made when first read, and stays the same if
   * the club changes later.
   */
  get getCheckoutObject(): ClubCheckoutFields {
    this.checkoutFields ??= Object.fromEntries(
      CHECKOUT_FIELDS.map(field => [field, this[field]]),
    ) as unknown as ClubCheckoutFields
    return this.checkoutFields
  }

  /**
   * The add-ons that every member pays for, like an insurance against broken bottles. The fees for delivery and
   * shipping aren't in this list.
   */
  get getActiveAddons(): ClubAddonRecord[] {
    const { shippingFeeAddon } = this
    return this.addons.filter(
      addon => addon.active && !addon.is_delivery_fee && addon !== shippingFeeAddon,
    )
  }

  /** The price for one cycle as a text, like "$45.00 / month". */
  get getPriceCycle(): string {
    return `${formatMoney(this.total_amount)} / ${this.cycle}`
  }

  /** The fee for a delivery by the store. */
  get deliveryFeeAddon(): ClubAddonRecord | undefined {
    return this.addons.find(({ is_delivery_fee }) => is_delivery_fee)
  }

  /** The fee for shipping by a carrier. The backend marks this add-on only by its description. */
  get shippingFeeAddon(): ClubAddonRecord | undefined {
    return this.addons.find(({ description }) => description === 'Shipping Fee')
  }

  get hasDelivery(): boolean {
    return Boolean(this.deliveryFeeAddon)
  }

  get hasShipping(): boolean {
    return Boolean(this.shippingFeeAddon)
  }

  get isSubscribed(): boolean {
    return Boolean(this.subscribed)
  }

  /** Whether several stores serve the club, so that a new member has to choose one. Merchants' code knows this name. */
  get hasFulfillers(): boolean {
    return this.fulfillers.length > 1
  }

  /** The add-ons that a subscriber can choose, like "With a piece of cheese". */
  get selectableAddons(): ClubAddonRecord[] {
    return this.addons.filter(({ is_selectable }) => is_selectable)
  }

  get hasSelectableAddons(): boolean {
    return this.selectableAddons.length > 0
  }
}
