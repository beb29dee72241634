/*
 * Plays a shopper and the page around a checkout, so that the checkout can run without real
 * screens. The page holds the cart and the shopper, and keeps what the checkout reports in plain
 * fields that can be read afterwards. The shopper's record is replaced as a whole by `setAddress`,
 * while `chosenAddressId` runs ahead of it during a save. The variant for an unreliable store also
 * passes the ids of confirmed orders to that store.
 */
import type {
  CheckoutPopups,
  CheckoutShell,
  CheckoutWarning,
  ConfirmedOrder,
} from '../src/app/checkout/checkout-shell'
import { dataOrThrow } from '../src/client/data-or-throw'
import { orvix } from '../src/client/orvix'
import type { AddressRecord } from '../src/client/records/address'
import type { OfferType } from '../src/client/records/search'
import { Cart } from '../src/models/cart'
import { CustomerHolder, type Customers, type HeldCustomer } from '../src/shopper/customer-holder'
import { inBackground } from '../src/tools/in-background'
import type { UnreliableStore } from './unreliable-store'

const HOME = { street_address: '12 Benefit Street', city: 'Providence', state: 'RI' }
const homes = [
  { ...HOME, id: 'home', zipcode: '02903' },
  { ...HOME, id: 'work', zipcode: '02906', order_note: 'Ring twice' },
]

/** Who is signed in. */
export class Shopper extends CustomerHolder<HeldCustomer> {
  /** The address that she has chosen last, also before anybody knows. */
  chosenAddressId?: string

  constructor(readonly id: string) {
    super()
    this.setAddress(0)
  }

  signOut() {
    this._customer = null
  }

  async logout() {
    this.signOut()
  }

  /** From this page, which waits for the account. */
  chooseAddress(place: number) {
    // Passes a copy, so that changes to the chosen address can't reach the shared `homes`.
    inBackground(this.changeDeliveryAddress(this._customer ?? {}, { ...homes[place] }))
  }

  /**
   * Notes the choice before the wait and changes the record after it. For 700 ms after choosing
   * "work", `chosenAddressId` is "work" while `default_address` is still "home".
   */
  protected async sendAddress(_change: unknown, _customer: unknown, { id }: AddressRecord) {
    this.chosenAddressId = id
    await new Promise(resolve => setTimeout(resolve, 700))
    // She may have signed out during the wait. Without this check, `setAddress` would assign a new
    // record and so sign her in again.
    if (this.loggedIn()) this.setAddress(homes.findIndex(home => home.id === id))
  }

  protected async sendPhoneNumber() {}

  /** As another window sends her: a new record each time. */
  setAddress(place: number) {
    // `place` must be 0 or 1, as another index has no address and throws here.
    this.chosenAddressId = homes[place]!.id
    const card = { token: 'visa', last_4: '4242', default: true }
    this._customer = {
      id: this.id,
      phone_number: '4015550100',
      storeCredits: 20,
      creditCards: [card],
      cardChoice: { type: 'token', val: 'visa', last_4: '4242' },
      default_address: { ...homes[place] },
      billing_address: { ...homes[0] },
    } as unknown as HeldCustomer
  }
}

/** The page around a checkout, without its screens. */
export class CheckoutPage<Shopping extends Customers = Customers>
  implements CheckoutShell, CheckoutPopups
{
  sdkCart = new Cart('pick_up')
  sourceURL = 'https://cellar.example/'
  temp_promo_code = ''
  showsCart = false
  warning?: CheckoutWarning
  confirmed?: ConfirmedOrder

  constructor(public customers: Shopping) {}

  getMerchant = async (id: string) =>
    (await dataOrThrow(orvix().merchants.getDetails(id)))!.merchant
  setOfferType(type: OfferType) {
    // The same type keeps the same cart object. Another type replaces it, so read `sdkCart` afresh
    // after this call.
    if (type !== this.sdkCart.offer_type) this.sdkCart = Cart.fromOldCart(type, this.sdkCart)
  }
  keepOfferType() {}
  /**
   * Despite its name, this leads to the cart.
   */
  goToCheckout() {
    this.showsCart = true
  }
  reloadShopper() {}
  openScheduler() {}
  /**
   * Holds one warning at a time: a second replaces the first.
   */
  warn(warning: CheckoutWarning) {
    this.warning = warning
    return () => {
      this.warning = undefined
    }
  }
  showConfirmation(order: ConfirmedOrder) {
    this.confirmed = order
  }
}

/** The same at a store on its bad days: after a reload there is another one. */
export class UnreliableCheckoutPage extends CheckoutPage<Shopper> {
  constructor(
    customers: Shopper,
    private readonly store: UnreliableStore,
  ) {
    super(customers)
    // What the page before was still saving is lost, and she sees it.
    customers.chosenAddressId = customers.getCustomer()?.default_address?.id
  }

  /**
   * Adds an id on each call, so an order confirmed twice is listed twice.
   */
  override showConfirmation(order: ConfirmedOrder) {
    super.showConfirmation(order)
    this.store.confirmedIds.push(order.answer.order.id)
  }

  addBottles(id: string, quantity: number) {
    const price = this.store.prices[id]
    const option = { option_id: id, merchant_id: 'store', price }
    this.sdkCart.addProduct({ id, name: id, option } as never, quantity)
  }
}
