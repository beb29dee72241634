import type { ConfirmedOrder } from '../src/app/checkout/checkout-flow'
import { dataOrThrow } from '../src/client/data-or-throw'
import { orvix } from '../src/client/orvix'
import { productOf } from '../src/client/records/product'
import { ensureCardChosen } from '../src/models/card-texts'
import { CustomerService } from '../src/shopper/customer-service'
import { PROVIDENCE_ID } from './backend/shop/stores'
import { FakeCheckoutPage } from './fake-checkout'
import { HOME_ADDRESS, SHOPPER_ADA } from './shoppers'

/** Replaces the page that shows a `Checkout` in tests. Orders go to the store in Providence. */
export class FakeProvidencePage extends FakeCheckoutPage<CustomerService> {
  pendingCartLoad?: Promise<void>
  shippingOption = undefined
  /** How many items the cart still had when the order was confirmed. */
  itemCountAfterOrder = 0

  constructor(customerService = new CustomerService()) {
    super(customerService)
  }

  override reloadShopper() {
    void this.customerService.getMerchantRelatedInfo({ id: PROVIDENCE_ID })
  }

  override showAndAnnounceOrder(order: ConfirmedOrder) {
    super.showAndAnnounceOrder(order)
    this.itemCountAfterOrder = this.sdkCart.numberOfItems()
  }

  async addProduct(id: string, quantity: number) {
    const search = { merchant_id: PROVIDENCE_ID, ids: [id] }
    const [found] = (await dataOrThrow(orvix().products.list(search).on()))!
    const product = productOf(found!)
    const option = product.merchants?.[0]?.product_options?.[0]
    this.sdkCart.addProduct({ ...product, option }, quantity)
  }
}

/** Returns a page for a `Checkout`: its new shopper has an address, a card, and six bottles in the cart. */
export async function openFilledCheckout(): Promise<FakeProvidencePage> {
  const page = new FakeProvidencePage()
  const ada = (await page.customerService.createUser(SHOPPER_ADA, PROVIDENCE_ID))!
  await page.customerService.addDeliveryAddress(ada, HOME_ADDRESS, {
    default_billing_address: true,
  })
  await ada.addCreditCard('visa-4242-12-2031')
  ensureCardChosen(ada)
  await page.addProduct('vellorotta-barbera', 6)
  return page
}
