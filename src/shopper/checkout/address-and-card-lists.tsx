import type { PriceDescriptor } from '../../client/records/order'
import { messages } from '../../common/message-service'
import { modals } from '../../common/modal-service'
import type { AddressPurpose } from '../addresses/address-form-state'
import { CustomerAddress } from '../addresses/customer-address'
import type { AnyCustomerService } from '../base-customer-service'
import type { ScannedCard } from '../cards/card-form-state'
import { CustomerCreditCards } from '../cards/customer-credit-cards'
import type { NewCard } from '../payment-service'

// These functions open the screens on which the shopper chooses an address or a card for an order. Each
// function first closes the last error message, which could cover the form for a new address or card.

export function showAddresses(customerService: AnyCustomerService, purpose: AddressPurpose) {
  messages().closeLastError()
  modals().showModal(({ hide }) => {
    const customer = customerService.getCustomer() ?? {}
    return (
      <CustomerAddress
        customer={customer}
        addressState={purpose}
        shouldShowSelect
        onDeliveryAddressSelected={(...change) =>
          customerService.changeDeliveryAddress(customer, ...change)
        }
        // The bill of an order has the default billing address. So an address that is edited for an order
        // becomes the default.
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

/** The functions that add a card at the checkout. They differ between the phone app and merchants' sites. */
export interface CardActions {
  /** Stores a new card in the shopper's account, and chooses it for the order. Apple Pay is only chosen. */
  createCreditCardToken(customer: object, card: NewCard): Promise<unknown>
  /** Reads a card with the phone's camera, unless the shopper cancels. Missing if there is no camera. */
  scanCard?(): Promise<ScannedCard | undefined>
  /**
   * Lets the shopper choose a card from the phone's wallet for an order with this total, and stores the card
   * in their account. Without a wallet, this function is missing.
   */
  addApplePayCard?(customer: object, total: PriceDescriptor): Promise<unknown>
}

interface CardListOptions {
  /** True for a membership, which is paid again and again. The phone's wallet can pay only once. */
  isRecurring?: boolean
}

export function showCreditCards(
  customerService: AnyCustomerService,
  cardActions: CardActions,
  { isRecurring }: CardListOptions = {},
) {
  messages().closeLastError()
  modals().showModal(({ hide }) => {
    const customer = customerService.getCustomer() ?? {}
    return (
      <CustomerCreditCards
        customer={customer}
        shouldShowSelect
        onCreateCard={card => cardActions.createCreditCardToken(customer, card)}
        onShowScan={cardActions.scanCard}
        allowApplePay={!isRecurring && cardActions.addApplePayCard !== undefined}
        onDone={hide}
      />
    )
  }, 'Payment_CreditCard')
}
