import { modals } from '../common/modal-service'
import type { Customer } from '../models/customer'
import type { ModalProps } from '../pieces/modal'
import { CustomerAddress } from '../shopper/addresses/customer-address'
import { CustomerCreditCards } from '../shopper/cards/customer-credit-cards'
import type { Payments } from '../shopper/checkout/shopper-lists'
import { customerService } from '../shopper/customer-service'
import { paymentService } from '../shopper/payment-service'
import { unheard } from '../tools/unheard'

// What the shopper looks after over her profile. Her sign-out takes it away.

export function showAddresses() {
  modals().showModal(Addresses, 'Profile_Address')
}

/** A phone may read a new card with its camera. */
export function showCreditCards(scanCard?: Payments['scanCard']) {
  modals().showModal(({ hide }) => <Cards hide={hide} scanCard={scanCard} />, 'Profile_CreditCard')
}

function Addresses({ hide }: ModalProps) {
  const shopper = customerService()
  const customer = shopper.getCustomer() as Customer
  return (
    <CustomerAddress
      customer={customer}
      onDeliveryAddressSelected={(address, params) =>
        shopper.changeDeliveryAddress(customer, address, params)
      }
      onAddDeliveryAddress={(address, params) =>
        shopper.addDeliveryAddress(customer, address, params)
      }
      onRemoveDeliveryAddress={address => shopper.removeDeliveryAddress(customer, address)}
      onDone={hide}
    />
  )
}

function Cards({ hide, scanCard }: ModalProps & Pick<Payments, 'scanCard'>) {
  const payment = paymentService()
  const customer = customerService().getCustomer() as Customer
  return (
    <CustomerCreditCards
      customer={customer}
      onCreateCard={card => payment.createCreditCardToken(customer, card)}
      onRemoveCard={card => unheard(payment.removeCreditCard(customer, card))}
      onSetDefaultCard={card => unheard(payment.setDefaultCard(customer, card))}
      onShowScan={scanCard}
      onDone={hide}
    />
  )
}
