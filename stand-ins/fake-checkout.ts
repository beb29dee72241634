import type {
  CheckoutFlow,
  CheckoutPopups,
  CheckoutWarning,
  ConfirmedOrder,
} from '../src/app/checkout/checkout-flow'
import { dataOrThrow } from '../src/client/data-or-throw'
import { orvix } from '../src/client/orvix'
import type { AddressRecord } from '../src/client/records/address'
import type { OfferType } from '../src/client/records/search'
import { Cart } from '../src/models/cart'
import {
  type AnyCustomerService,
  BaseCustomerService,
  type CurrentCustomer,
} from '../src/shopper/base-customer-service'
import { inBackground } from '../src/tools/in-background'
import type { UnreliableStore } from './unreliable-store'

const STREET_AND_CITY = { street_address: '12 Benefit Street', city: 'Providence', state: 'RI' }
const addresses = [
  { ...STREET_AND_CITY, id: 'home', zipcode: '02903' },
  { ...STREET_AND_CITY, id: 'work', zipcode: '02906', order_note: 'Ring twice' },
]

/**
 * Replaces the real `CustomerService` in tests. The shopper is signed in and has two addresses. Saving the
 * choice of another address takes 700 ms.
 */
export class FakeCustomerService extends BaseCustomerService<CurrentCustomer> {
  /** The address that the shopper chose last, even while it isn't saved. */
  chosenAddressId?: string

  constructor(readonly id: string) {
    super()
    this.setCustomerWithAddress(0)
  }

  signOut() {
    this._customer = null
  }

  async logout() {
    this.signOut()
  }

  /** The shopper chooses an address in the checkout, which then saves the choice. */
  chooseAddress(addressIndex: number) {
    inBackground(this.changeDeliveryAddress(this._customer ?? {}, { ...addresses[addressIndex] }))
  }

  protected async saveAddressChange(_change: unknown, _customer: unknown, { id }: AddressRecord) {
    this.chosenAddressId = id
    await new Promise(resolve => setTimeout(resolve, 700))
    if (this.loggedIn())
      this.setCustomerWithAddress(addresses.findIndex(address => address.id === id))
  }

  protected async savePhoneNumber() {}

  /** Changes the address at once, as if the shopper had chosen it in another window. */
  setCustomerWithAddress(addressIndex: number) {
    this.chosenAddressId = addresses[addressIndex]!.id
    const card = { token: 'visa', last_4: '4242', default: true }
    this._customer = {
      id: this.id,
      phone_number: '4015550100',
      storeCredits: 20,
      creditCards: [card],
      cardChoice: { type: 'token', val: 'visa', last_4: '4242' },
      default_address: { ...addresses[addressIndex] },
      billing_address: { ...addresses[0] },
    } as unknown as CurrentCustomer
  }
}

/** Replaces the page around a checkout in tests, and records what the checkout wants to show there. */
export class FakeCheckoutPage<Service extends AnyCustomerService = AnyCustomerService>
  implements CheckoutFlow, CheckoutPopups
{
  /** The shopper's cart. */
  sdkCart = new Cart('pick_up')
  /** The page from which the shopper came. */
  sourceURL = 'https://cellar.example/'
  /** A promo code that the shopper has typed, but not applied yet. */
  temp_promo_code = ''
  showsCart = false
  warning?: CheckoutWarning
  confirmedOrder?: ConfirmedOrder

  constructor(public customerService: Service) {}

  getMerchant = async (id: string) =>
    (await dataOrThrow(orvix().merchants.getDetails(id)))!.merchant
  setOfferType(type: OfferType) {
    if (type !== this.sdkCart.offer_type) this.sdkCart = Cart.fromOldCart(type, this.sdkCart)
  }
  rememberOfferType() {}
  /** Leads back to the cart, despite its name. */
  goToCheckout() {
    this.showsCart = true
  }
  reloadShopper() {}
  reloadAccount = async () => this.customerService.loggedIn()
  openScheduler() {}
  warn(warning: CheckoutWarning) {
    this.warning = warning
    return () => {
      this.warning = undefined
    }
  }
  showAndAnnounceOrder(order: ConfirmedOrder) {
    this.confirmedOrder = order
  }
}

/** A fake page for orders from an `UnreliableStore`. To simulate a reload, a test creates a new object. */
export class PageAtUnreliableStore extends FakeCheckoutPage<FakeCustomerService> {
  constructor(
    customerService: FakeCustomerService,
    private readonly store: UnreliableStore,
  ) {
    super(customerService)
    // A new object is a reloaded page, which has lost the choice of an address that wasn't saved.
    customerService.chosenAddressId = customerService.getCustomer()?.default_address?.id
  }

  override showAndAnnounceOrder(order: ConfirmedOrder) {
    super.showAndAnnounceOrder(order)
    this.store.confirmedIds.push(order.backendAnswer.order.id)
  }

  addBottles(id: string, quantity: number) {
    const price = this.store.prices[id]
    const option = { option_id: id, merchant_id: 'store', price }
    this.sdkCart.addProduct({ id, name: id, option } as never, quantity)
  }
}
