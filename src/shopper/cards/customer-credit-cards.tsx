import { Component, createRef } from 'preact'
import type { CustomerPaymentFields } from '../../models/card-texts'
import type { PaymentMethodCopy } from '../../models/payment-method'
import { openModal } from '../../pieces/modal'
import { PlaceholderPage } from '../../pieces/placeholder-page'
import { recoverFocus } from '../../pieces/recover-focus'
import { ScreenFooter } from '../../pieces/screen-footer'
import { WidgetHeader } from '../../pieces/widget-header'
import { inBackground } from '../../tools/in-background'
import type { NewCard } from '../payment-service'
import { withErrorMessage } from '../with-error-message'
import type { ScannedCard } from './card-form-state'
import { NewCardScreen } from './new-card-screen'
import { PaymentMethodBox } from './payment-method-box'

interface CustomerCreditCardsProps {
  customer: CustomerPaymentFields
  /** True at the checkout, where the shopper selects a card for the order. */
  shouldShowSelect?: boolean
  /** Saves a new card. Rejects with an error text for each wrong field, or with a `message`. */
  onCreateCard(card: NewCard): Promise<unknown>
  /** `onRemoveCard` and `onSetDefaultCard` show their own error messages. */
  onRemoveCard?(card: PaymentMethodCopy): void
  onSetDefaultCard?(card: PaymentMethodCopy): void
  /** Closes the list. Called by the close button, and after a card was selected or added for an order. */
  onDone(): void
  /** Reads a card with the phone's camera. Missing if there is no camera. */
  onShowScan?(): Promise<ScannedCard | undefined>
  allowApplePay?: boolean
}

/** Screen with the shopper's payment methods. */
export class CustomerCreditCards extends Component<CustomerCreditCardsProps> {
  private hideForm?: () => void
  private readonly list = createRef<HTMLDivElement>()
  /** Without any payment method, not even Apple Pay, the form for a new card shows instead of the list. */
  private isAddingFirstCard = !this.props.customer.creditCards?.length && !this.offersApplePay
  private restoreCardChoice = () => {}

  override componentDidMount() {
    if (this.isAddingFirstCard) this.restoreCardChoice = this.clearCardChoice()
  }

  /** Recovers the focus if it was on a card that is deleted now. */
  override componentDidUpdate() {
    recoverFocus(this.list.current)
  }

  override componentWillUnmount() {
    this.hideForm?.()
    this.restoreCardChoice()
  }

  private get offersApplePay() {
    const { shouldShowSelect, allowApplePay } = this.props
    return Boolean(shouldShowSelect && allowApplePay)
  }

  private isSelected(card: PaymentMethodCopy): boolean {
    const { val } = this.props.customer.cardChoice ?? {}
    return Boolean(val) && val === card.token
  }

  /** Selects a stored card for the order, and closes the list. */
  private readonly selectCard = ({ token, last_4 }: PaymentMethodCopy) => {
    const { customer, onDone } = this.props
    customer.cardChoice = { type: 'token', val: token, token, last_4 }
    onDone()
  }

  private readonly selectApplePay = () => {
    const { onCreateCard, onDone } = this.props
    inBackground(withErrorMessage(onCreateCard('applePay')).then(onDone))
  }

  /**
   * Makes sure that no order is paid with the old card while the shopper enters a new one. The returned
   * function chooses the old card again if no new card was added.
   */
  private clearCardChoice() {
    const { customer } = this.props
    const choiceBefore = customer.cardChoice
    customer.cardChoice = { type: 'nonce', val: null, last_4: null }
    return () => {
      const { customer } = this.props
      if (!customer.cardChoice?.val) customer.cardChoice = choiceBefore
    }
  }

  private renderForm(hide: () => void, onSaved: () => void) {
    const { customer, shouldShowSelect, onCreateCard, onShowScan, onDone } = this.props
    return (
      <NewCardScreen
        cardholderName={customer.name}
        onSave={onCreateCard}
        onSaved={() => {
          onSaved()
          if (shouldShowSelect) onDone()
        }}
        onShowScan={onShowScan}
        hide={hide}
      />
    )
  }

  private readonly openCardForm = () => {
    const onHidden = this.clearCardChoice()
    this.hideForm = openModal(({ hide }) => this.renderForm(hide, hide), { onHidden })
  }

  private readonly showList = () => {
    this.isAddingFirstCard = false
  }

  render(props: CustomerCreditCardsProps) {
    if (this.isAddingFirstCard) return this.renderForm(props.onDone, this.showList)
    const { customer, shouldShowSelect, onDone } = props
    const { creditCards = [] } = customer
    const current = creditCards.filter(card => this.isSelected(card))
    const others = creditCards.filter(card => !this.isSelected(card))
    return (
      <div class="pm-screen">
        <WidgetHeader
          merchantName={shouldShowSelect ? 'Select a Payment Method' : 'Payment Methods'}
          onClose={onDone}
          closeLabel="customer-close-credit-cards"
        />
        <div class="pm-content">
          <div class="credit-cards-container pm-stack" ref={this.list} tabIndex={-1}>
            {[...current, ...others].map(card => (
              <PaymentMethodBox
                key={card.token}
                card={card}
                shouldShowSelect={shouldShowSelect}
                isCurrentCard={this.isSelected(card)}
                onCardSelected={this.selectCard}
                onRemoveCard={props.onRemoveCard}
                onSetDefaultCard={props.onSetDefaultCard}
              />
            ))}
            {!creditCards.length && (
              <PlaceholderPage icon="fa-credit-card" title="You currently have no credit cards" />
            )}
            {this.offersApplePay && (
              <button
                type="button"
                id="apple-pay-button"
                class="button-pellmora-outline"
                onClick={this.selectApplePay}
              >
                <i class="fa fa-apple" /> Apple Pay
              </button>
            )}
          </div>
        </div>
        <ScreenFooter
          mainIcon="fa-plus"
          mainText="New payment method"
          mainAriaLabel="customer-new-credit-card"
          mainAction={this.openCardForm}
        />
      </div>
    )
  }
}
