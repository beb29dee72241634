import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import { dataOrThrow } from '../../../client/data-or-throw'
import { orvix } from '../../../client/orvix'
import type { CartAtStore } from '../../../client/records/cart'
import { modals } from '../../../common/modal-service'
import { Cart } from '../../../models/cart'
import type { ModalProps } from '../../../pieces/modal'
import { WidgetHeader } from '../../../pieces/widget-header'
import { showAddresses } from '../../../shopper/checkout/address-and-card-lists'
import { getCartAvailability } from '../../../shopper/checkout/cart-availability'
import { CheckoutOptions } from '../../../shopper/checkout/checkout-options'
import { openPaymentWarning } from '../../../shopper/checkout/payment-warning'
import { withSpinner } from '../../../shopper/with-spinner'
import { MerchantCardCart } from '../../../stores/merchant-card-cart'
import { inBackground } from '../../../tools/in-background'
import type { PublicText } from '../../../tools/public-text'
import { appRouter } from '../app-router'
import { currentStore } from '../current-store'
import { orderFlow } from '../order-flow'
import { multiStoreApp } from './multi-store-app-service'

/**
 * Shows what the cart costs at the app's other stores, so that the shopper can change the store. For a
 * delivery without an address, asks for the address first.
 */
export function showChangeStore() {
  const { sdkCart, customerService } = orderFlow()
  if (sdkCart.isPickup() || customerService.getCustomer()?.default_address?.id)
    return void modals().showModal(StoreComparison, '')
  openPaymentWarning(
    [
      {
        text: 'Select an address',
        icon: 'fa-map-marker',
        action: () => showAddresses(customerService, 'Payment'),
      },
      { text: 'Do it later', icon: 'fa-times', action() {} },
    ],
    'Checkout Options',
    'What would you like to do?',
    '<p>To offer you the best checkout options we need your address</p>',
    'Payment_Deliver_Change_Warning',
    0,
  )
}

function StoreComparison({ hide }: ModalProps) {
  const address = orderFlow().customerService.getCustomer()?.default_address
  return (
    <div class="pm-screen">
      <WidgetHeader
        merchantName="Select Store"
        onClose={hide}
        closeLabel="close-change-store-modal"
      />
      <div class="pm-content">
        <div class="pm-stack">
          <CheckoutOptions
            loadCartsAtStores={loadPricesAtOtherStores}
            addressObject={address}
            StoreCard={MerchantCardCart}
            onSelect={option => {
              hide()
              inBackground(moveCart(option))
            }}
          />
        </div>
      </div>
    </div>
  )
}

function loadPricesAtOtherStores() {
  const { sdkCart, customerService } = orderFlow()
  return dataOrThrow(
    orvix().checkout.options(
      sdkCart.getCartItems(),
      currentStore().merchant.id,
      multiStoreApp().getStoreIds(),
      sdkCart.offer_type,
      customerService.getCustomer()?.default_address?.full_address ?? '',
    ),
  )
}

/**
 * Opens the store that the shopper has chosen, and puts the products of the old cart into the cart there.
 * Products that the new store doesn't have are left out.
 */
async function moveCart({ merchant, items }: CartAtStore) {
  tracker().trackEvent('switchMerchant', 'switch merchant', merchant.id as PublicText)
  const { lines } = getCartAvailability(items)
  const availableLines = lines.flatMap(({ line, availableOption }) => (availableOption ? line : []))
  if (!availableLines.length) return multiStoreApp().changeMerchant(merchant.id)
  if (!(await multiStoreApp().openOtherStore(merchant.id))) return
  const flow = orderFlow()
  await withSpinner(async () => flow.pendingCartLoad)
  const { sdkCart } = flow
  const movedCart = new Cart(sdkCart.offer_type)
  movedCart.loadFromCartItems(merchant.id, availableLines)
  for (const line of movedCart.getProductsList()) {
    const { quantity: before = 0 } = sdkCart.getProduct(line) ?? {}
    sdkCart.addProduct(line, Math.max(line.quantity, before), true)
  }
  const [first] = sdkCart.getProductsList()
  // The loop has changed the cart without saving it. Setting one quantity again saves the whole cart, and
  // updates all screens.
  if (first) sdkCart.addProduct(first, first.quantity)
  flow.markItemsSeen(movedCart.getCartItems())
  await appRouter().go('checkout')
  // The cart of the new store may already have had other products. The shopper sees these before they pay.
  if (flow.hasUnseenItems) flow.showUnseenItems()
  else await appRouter().go('paymentForm')
}
