import type { PriceDescriptor } from '../../client/records/order'
import { messages } from '../../common/message-service'
import { modals } from '../../common/modal-service'
import type { AddressPurpose } from '../addresses/address-form'
import { AddressListScreen } from '../addresses/address-list-screen'
import type { AnyCustomerService } from '../base-customer-service'
import type { ScannedCard } from '../cards/card-form'
import { CustomerCreditCards } from '../cards/customer-credit-cards'
import type { NewCard } from '../payment-service'

// Opens the screens on which the shopper chooses an address or a card for an order. The last error message is
// closed first, because it would cover the form for a new address or card.

export function showAddresses(customerService: AnyCustomerService, use: AddressPurpose) {
  messages().closeLastError()
  modals().showModal(({ hide }) => {
    const customer = customerService.getCustomer() ?? {}
    return (
      <AddressListScreen
        customer={customer}
        addressState={use}
        shouldShowSelect
        onDeliveryAddressSelected={(...change) =>
          customerService.changeDeliveryAddress(customer, ...change)
        }
        // A billing address that is edited here is meant for this order, so it becomes the default.
        onBillingAddressSelected={(address, changes) =>
          customerService.changeBillingAddress(customer, address, { ...changes, default: true })
        }
        onAddDeliveryAddress={(...added) => customerService.addDeliveryAddress(customer, ...added)}
        onAddBillingAddress={(...added) => customerService.addBillingAddress(customer, ...added)}
        onDone={hide}
      />
    )
  }, `${use}_Address`)
}

/** What the list of cards needs: `PaymentService`, or `PaymentWidgetService` on the cart's page. */
export interface PaymentActions {
  createCreditCardToken(customer: object, card: NewCard): Promise<unknown>
  /**
   * Reads a card with the phone's camera. Missing if there is no camera. Resolves with undefined if the
   * shopper cancels.
   */
  scanCard?(): Promise<ScannedCard | undefined>
  /**
   * Lets the shopper pay with the phone's wallet. Missing if there is no wallet. The card from the wallet is
   * then stored for the shopper.
   */
  addApplePayCard?(customer: object, total: PriceDescriptor): Promise<unknown>
}

interface CardListOptions {
  /**
   * True for a membership, which is paid again and again. Then the phone's wallet isn't offered, because it
   * can pay only once.
   */
  isRecurring?: boolean
}

export function showCreditCards(
  customers: AnyCustomerService,
  paymentActions: PaymentActions,
  { isRecurring }: CardListOptions = {},
) {
  messages().closeLastError()
  modals().showModal(({ hide }) => {
    const customer = customers.getCustomer() ?? {}
    return (
      <CustomerCreditCards
        customer={customer}
        shouldShowSelect
        onCreateCard={card => paymentActions.createCreditCardToken(customer, card)}
        onShowScan={paymentActions.scanCard}
        allowApplePay={!isRecurring && paymentActions.addApplePayCard !== undefined}
        onDone={hide}
      />
    )
  }, 'Payment_CreditCard')
}
