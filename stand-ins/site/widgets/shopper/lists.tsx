/*
 * Opens the shopper's addresses and credit cards in modals. Each function takes the customer from
 * the customer service and binds it into the callbacks, so the list components report only what
 * changed and the services do the work. The modal's own `hide` ends both lists.
 */
import { plugIn } from '../../../../src/outside/native-shell'
import { openModal } from '../../../../src/pieces/modal'
import type { AddressUse } from '../../../../src/shopper/addresses/address-form'
import { CustomerAddress } from '../../../../src/shopper/addresses/customer-address'
import { CustomerCreditCards } from '../../../../src/shopper/cards/customer-credit-cards'
import { customerService } from '../../../../src/shopper/customer-service'
import { paymentService } from '../../../../src/shopper/payment-service'
import { unheard } from '../../../../src/tools/unheard'

// At a checkout something is chosen in these lists; in the profile they are looked after.

export function showAddresses(use: AddressUse) {
  // The use decides whether the list offers a choice: 'Payment' and 'Billing' show the select
  // control, 'Profile' doesn't.
  const shopper = customerService()
  openModal(({ hide }) => {
    // Somebody has to be signed in by now. The assertion is erased at run time, so a missing
    // customer would reach the list and every callback.
    const customer = shopper.getCustomer()!
    return (
      <CustomerAddress
        customer={customer}
        addressState={use}
        shouldShowSelect={use !== 'Profile'}
        onDeliveryAddressSelected={(...change) =>
          shopper.changeDeliveryAddress(customer, ...change)
        }
        onBillingAddressSelected={(...change) => shopper.changeBillingAddress(customer, ...change)}
        onAddDeliveryAddress={(...added) => shopper.addDeliveryAddress(customer, ...added)}
        onAddBillingAddress={(...added) => shopper.addBillingAddress(customer, ...added)}
        onRemoveDeliveryAddress={address => shopper.removeDeliveryAddress(customer, address)}
        onDone={hide}
      />
    )
  })
}

/**
 * Called without an argument, as from the profile, this shows the cards with no way to select one.
 */
export function showCards(isCheckout = false) {
  const cards = paymentService()
  // Without a scanner plug-in this is falsy, and so is `onShowScan` below, which leaves the list
  // no scan callback to call.
  const camera = plugIn('cardScanner')
  openModal(({ hide }) => {
    const customer = customerService().getCustomer()!
    return (
      <CustomerCreditCards
        customer={customer}
        shouldShowSelect={isCheckout}
        onCreateCard={card => cards.createCreditCardToken(customer, card)}
        onRemoveCard={card => unheard(cards.removeCreditCard(customer, card))}
        onSetDefaultCard={card => unheard(cards.setDefaultCard(customer, card))}
        onDone={hide}
        onShowScan={camera && (() => camera.scan(SCAN))}
        allowApplePay={Boolean(plugIn('applePay'))}
      />
    )
  })
}

/**
 * Declared after its user, which works because it is read only when a scan starts, long after the
 * module has loaded.
 */
const SCAN = {
  requireExpiry: true,
  requireCVV: true,
  requirePostalCode: true,
  requireCardholderName: true,
  suppressManualEntry: false,
  suppressConfirmation: false,
  hideLogo: true,
  keepApplicationTheme: false,
}
