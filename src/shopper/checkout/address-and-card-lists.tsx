import type { PriceDescriptor } from '../../client/records/order'
import { messages } from '../../common/message-service'
import { modals } from '../../common/modal-service'
import type { AddressPurpose } from '../addresses/address-form-state'
import { AddressListScreen } from '../addresses/address-list-screen'
import type { AnyCustomerService } from '../base-customer-service'
import type { ScannedCard } from '../cards/card-form-state'
import { CustomerCreditCards } from '../cards/customer-credit-cards'
import type { NewCard } from '../payment-service'

// These functions open the screens on which the shopper chooses an address or a card for an order. They first
// close the last error message, because it would cover the form for a new address or card.

export function showAddresses(customerService: AnyCustomerService, purpose: AddressPurpose) {
  messages().closeLastError()
  modals().showModal(({ hide }) => {
    const customer = customerService.getCustomer() ?? {}
    return (
      <AddressListScreen
        customer={customer}
        addressState={purpose}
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
  }, `${purpose}_Address`)
}

/**
 * What the list of cards can do. `PaymentService` has these functions, and on the cart's page
 * `PaymentWidgetService`.
 */
export interface PaymentActions {
  /** Stores a new card in the shopper's account, and chooses it for the order. */
  createCreditCardToken(customer: object, card: NewCard): Promise<unknown>
  /**
   * Reads a card with the phone's camera. Undefined if there is no camera. Resolves with undefined if the
   * shopper cancels.
   */
  scanCard?(): Promise<ScannedCard | undefined>
  /**
   * Lets the shopper choose a card from the phone's wallet for an order with this total, and stores the card
   * in their account. Undefined if there is no wallet.
   */
  addApplePayCard?(customer: object, total: PriceDescriptor): Promise<unknown>
}

interface CardListOptions {
  /**
   * True for a membership, which is paid again and again. The phone's wallet can pay only once, so it isn't
   * offered for a membership.
   */
  isRecurring?: boolean
}

export function showCreditCards(
  customerService: AnyCustomerService,
  paymentActions: PaymentActions,
  { isRecurring }: CardListOptions = {},
) {
  messages().closeLastError()
  modals().showModal(({ hide }) => {
    const customer = customerService.getCustomer() ?? {}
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
