import { modals } from '../../common/modal-service'
import { ensureCardChosen } from '../../models/card-texts'
import type { Customer } from '../../models/customer'
import type { ModalProps } from '../../pieces/modal'
import { CustomerCreditCards } from '../../shopper/cards/customer-credit-cards'
import { paymentService } from '../../shopper/payment-service'
import type { Payer } from './payer'

/** Opens the list in which the shopper chooses the card that pays for the order, or adds a card. */
export function openCardList({ customer }: Payer) {
  if (!customer) return
  ensureCardChosen(customer)
  modals().showModal(createCardList(customer), 'Payments_CreditCards')
}

function createCardList(customer: Customer) {
  return ({ hide }: ModalProps) => (
    <CustomerCreditCards
      customer={customer}
      shouldShowSelect
      onCreateCard={card => paymentService().createCreditCardToken(customer, card)}
      onDone={hide}
    />
  )
}
