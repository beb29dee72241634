/*
 * Opens the shopper's addresses or credit cards in a modal, so that she can select one for an
 * order. Both functions take the customer from the service that the caller passes in and connect
 * the list's events to it; only new cards go to the payment service, which all openings share. The
 * list closes its modal through `onDone`.
 */
import { modals } from '../../common/modal-service'
import type { Customer } from '../../models/customer'
import type { AddressUse } from '../addresses/address-form'
import { CustomerAddress } from '../addresses/customer-address'
import { CustomerCreditCards } from '../cards/customer-credit-cards'
import type { CustomerWidgetService } from '../customer-widget-service'
import { PaymentWidgetService } from '../payment-widget-service'

// What the shopper has in her account, to choose from for an order. Another window makes the changes.

const payments = new PaymentWidgetService()

/**
 * `use` serves twice: it tells the list which addresses are meant, and it begins the modal's name.
 */
export function showAddresses(customers: CustomerWidgetService, use: AddressUse) {
  modals().showModal(({ hide }) => {
    // Read inside the callback, not before `showModal`, so that each call of it gets the current
    // record. The cast checks nothing at run time, so somebody has to be signed in.
    const customer = customers.getCustomer() as Customer
    return (
      <CustomerAddress
        customer={customer}
        addressState={use}
        shouldShowSelect
        onDeliveryAddressSelected={(...change) =>
          customers.changeDeliveryAddress(customer, ...change)
        }
        // Whoever corrects the address of a bill means the one that she is about to pay.
        onBillingAddressSelected={(address, changes) =>
          customers.changeBillingAddress(customer, address, { ...changes, default: true })
        }
        onAddDeliveryAddress={(...added) => customers.addDeliveryAddress(customer, ...added)}
        onAddBillingAddress={(...added) => customers.addBillingAddress(customer, ...added)}
        onDone={hide}
      />
    )
  }, `${use}_Address`)
}

export function showCreditCards(customers: CustomerWidgetService) {
  modals().showModal(({ hide }) => {
    const customer = customers.getCustomer() as Customer
    return (
      <CustomerCreditCards
        customer={customer}
        shouldShowSelect
        onCreateCard={card => payments.createCreditCardToken(customer, card)}
        onDone={hide}
      />
    )
  }, 'Payment_CreditCard')
}
