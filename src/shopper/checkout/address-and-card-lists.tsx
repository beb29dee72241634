import type { PriceDescriptor } from '../../client/records/order'
import { messages } from '../../common/message-service'
import { modals } from '../../common/modal-service'
import type { AddressUse } from '../addresses/address-form'
import { CustomerAddress } from '../addresses/customer-address'
import type { ScannedCard } from '../cards/card-form'
import { CustomerCreditCards } from '../cards/customer-credit-cards'
import type { Customers } from '../customer-holder'
import type { NewCard } from '../payment-service'

// What the shopper has in her account, to choose from for an order. A message that something is missing
// would cover the form in which she adds it.

export function showAddresses(customers: Customers, use: AddressUse) {
  messages().closeLastError()
  modals().showModal(({ hide }) => {
    const customer = customers.getCustomer() ?? {}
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

/** Cards where the window that shows them keeps them, or has them kept by another one. */
export interface PaymentActions {
  createCreditCardToken(customer: object, card: NewCard): Promise<unknown>
  /** Where there is a camera that reads cards. Answers nothing when she gave up. */
  scanCard?(): Promise<ScannedCard | undefined>
  /** Where a phone's own wallet may pay: what that has paid with is a card of hers from then on. */
  payWithApple?(customer: object, total: PriceDescriptor): Promise<unknown>
}

interface Payment {
  /** Like a membership, which is paid again and again. A phone's wallet pays once. */
  isRecurring?: boolean
}

export function showCreditCards(
  customers: Customers,
  payments: PaymentActions,
  { isRecurring }: Payment = {},
) {
  messages().closeLastError()
  modals().showModal(({ hide }) => {
    const customer = customers.getCustomer() ?? {}
    return (
      <CustomerCreditCards
        customer={customer}
        shouldShowSelect
        onCreateCard={card => payments.createCreditCardToken(customer, card)}
        onShowScan={payments.scanCard}
        allowApplePay={!isRecurring && payments.payWithApple !== undefined}
        onDone={hide}
      />
    )
  }, 'Payment_CreditCard')
}
