/*
 * Shows modals in which the shopper manages saved addresses and payment cards. Both list
 * components read the customer from `customerService` as they render and send that same object
 * along with each change. Address changes go to `customerService` and card changes to
 * `paymentService`, so no state is kept here.
 */
import { modals } from '../common/modal-service'
import type { Customer } from '../models/customer'
import type { ModalProps } from '../pieces/modal'
import { CustomerAddress } from '../shopper/addresses/customer-address'
import { CustomerCreditCards } from '../shopper/cards/customer-credit-cards'
import type { CardActions } from '../shopper/checkout/address-and-card-lists'
import { customerService } from '../shopper/customer-service'
import { paymentService } from '../shopper/payment-service'
import { inBackground } from '../tools/in-background'

// The lists of addresses and cards that open over the shopper's profile.

export function showAddresses() {
  modals().showModal(Addresses, 'Profile_Address')
}

/** Opens the list of cards. `scanCard` reads a new card with the phone's camera. */
export function showCreditCards(scanCard?: CardActions['scanCard']) {
  // The arrow function is itself the modal's component: it takes `hide` from the modal and adds
  // `scanCard`, which the modal doesn't know.
  modals().showModal(({ hide }) => <Cards hide={hide} scanCard={scanCard} />, 'Profile_CreditCard')
}

function Addresses({ hide }: ModalProps) {
  // The cast relies on a signed-in shopper. The controller offers this list only from the profile
  // it renders for one, and hides open modals when that shopper changes.
  const customer = customerService().getCustomer() as Customer
  return (
    <CustomerAddress
      customer={customer}
      onDeliveryAddressSelected={(address, params) =>
        customerService().changeDeliveryAddress(customer, address, params)
      }
      onAddDeliveryAddress={(address, params) =>
        customerService().addDeliveryAddress(customer, address, params)
      }
      onRemoveDeliveryAddress={address =>
        customerService().removeDeliveryAddress(customer, address)
      }
      onDone={hide}
    />
  )
}

function Cards({ hide, scanCard }: ModalProps & Pick<CardActions, 'scanCard'>) {
  const payment = paymentService()
  const customer = customerService().getCustomer() as Customer
  return (
    <CustomerCreditCards
      customer={customer}
      onCreateCard={card => payment.createCreditCardToken(customer, card)}
      onRemoveCard={card => inBackground(payment.removeCreditCard(customer, card))}
      onSetDefaultCard={card => inBackground(payment.setDefaultCard(customer, card))}
      onShowScan={scanCard}
      onDone={hide}
    />
  )
}
