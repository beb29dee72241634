import { tracker } from '../bridge/analytics/analytics-dispatcher'
import { call } from '../bridge/remote-function'
import type { AddedCard } from '../bridge/remote-functions'
import { succeeded } from '../client/api-result'
import { failureText } from '../client/failure-text'
import { orvix } from '../client/orvix'
import type { PriceDescriptor } from '../client/records/order'
import { messages } from '../common/message-service'
import type { Customer } from '../models/customer'
import type { CardChoice } from '../models/customer-account'
import { PaymentMethod } from '../models/payment-method'
import { requestApplePayNonce } from '../outside/payments/apple-pay'
import type { CardFormData } from '../outside/payments/card-nonce'
import { inBackground } from '../tools/in-background'
import { lazyService } from '../tools/lazy-service'
import type { PublicText } from '../tools/public-text'
import { sameId } from '../tools/same-id'
import { requestNonceForShopper } from './cards/request-nonce-for-shopper'
import { customerService } from './customer-service'
import { withErrorMessage } from './with-error-message'
import { withSpinner } from './with-spinner'

/**
 * The fields of a typed card, a nonce (a text from the payment processor with which the backend can use a
 * card once), or the phone's wallet.
 */
export type NewCard = CardFormData | { nonce: string } | 'applePay'

const NO_CARD_CHOSEN: CardChoice = { type: null, val: null, last_4: null, remember: null }

/**
 * Adds and removes the shopper's cards. On a merchant's page, only frames with a sign-in do this. Our other
 * frames, like the cart's, ask them to change the cards.
 */
export class PaymentService {
  /**
   * Saves a new card and chooses it for the next order. Apple Pay is only chosen. If saving fails, the promise
   * rejects with an error text for each wrong field, like `{ number: 'Credit card number is invalid' }`, or
   * with a `message`. The card's number is sent only to the payment processor.
   */
  async createCreditCardToken(customer: Customer, card: NewCard): Promise<Customer | undefined> {
    if (card === 'applePay') {
      Object.assign(customer.cardChoice, {
        type: 'nonce',
        val: 'applePay',
        nonce: 'applePay',
        last_4: 'Apple Pay',
      } satisfies CardChoice)
      customerService().updateCustomer(customer)
      return undefined
    }
    await withSpinner(async () => {
      const hasNonce = 'nonce' in card
      const currentCustomer = () => customerService().getCustomer()
      const nonce = hasNonce
        ? card.nonce
        : await requestNonceForShopper(customer, card, currentCustomer)
      await this.addCreditCard(customer, nonce)
    })
    messages().success("Thank you! we've added your new card")
    tracker().trackEvent('Customer', 'addCreditCard', customer.id as PublicText)
    return customer
  }

  /** Saves the card to which the nonce belongs, and chooses it for the next order. */
  async addCreditCard(customer: Customer, nonce: string): Promise<Customer> {
    const answer = await customer.addCreditCard(nonce).catch((failure): never => {
      throw { message: failureText(failure), error: failure }
    })
    if (!succeeded(answer)) {
      const { description } = answer
      throw { message: `We couldn't save the card: ${description ?? ''}`, error: description }
    }
    const card = answer.data?.new_card
    if (card) chooseCard(customer, card)
    // The shopper needn't wait until the backend has changed the default card.
    if (card) inBackground(this.saveAsDefaultCard(customer, card.token))
    customerService().updateCustomer(customer)
    inBackground(call('Customer_CustomerCreditCardAdded', answer as never))
    return customer
  }

  /** Adds a card that another frame has saved, for example to pay for a ticket, and makes it the default. */
  takeCardAddedElsewhere({ customer_user, new_card }: AddedCard) {
    const customer = customerService().getCustomer()
    const isSameShopper = customer?.id && sameId(customer.id, customer_user.id)
    if (!isSameShopper || customer.creditCards.some(({ token }) => token === new_card.token)) return
    const others = customer.creditCards.map(
      card => new PaymentMethod({ ...card, default: false, isDefault: false }),
    )
    customer.creditCards = [...others, new PaymentMethod({ ...new_card, default: true })]
    chooseCard(customer, new_card)
    customerService().updateCustomer(customer)
  }

  /** A card with a nonce pays only once, so it can't become the default. */
  async setDefaultCard(customer: Customer, { token, nonce }: Pick<CardChoice, 'token' | 'nonce'>) {
    if (!token || nonce) return customerService().updateCustomer(customer)
    await withErrorMessage(withSpinner(() => this.saveAsDefaultCard(customer, token)))
  }

  private async saveAsDefaultCard(customer: Customer, token: string) {
    await customer.setDefaultCard(token)
    tracker().trackEvent('Customer', 'setDefaultCard', customer.id as PublicText)
    customerService().updateCustomer(customer)
  }

  async removeCreditCard(customer: Customer, { token }: Pick<PaymentMethod, 'token'>) {
    customer.cardChoice = { ...NO_CARD_CHOSEN }
    try {
      const answer = await withSpinner(() => orvix().removeCreditCard(token!))
      if (!succeeded(answer)) throw answer
    } catch (failure) {
      messages().failure(failure)
      throw failureText(failure)
    }
    customer.creditCards = customer.creditCards.filter(card => card.token !== token)
    tracker().trackEvent('Customer', 'removeCreditCard', customer.id as PublicText)
    customerService().updateCustomer(customer)
    return 'Success'
  }

  /** Adds the card that the shopper chooses in the phone's payment sheet. */
  async addApplePayCard(
    customer: Customer,
    total: Pick<PriceDescriptor, 'title' | 'value'>,
    receiver: { paymentReceiver: string; merchantIdentifier: string },
  ): Promise<Customer> {
    const amount = String(total.value ?? '').replace(/[^\d.]/g, '')
    const nonce = await requestApplePayNonce(customer.client_token ?? '', {
      itemName: total.title ?? '',
      amount,
      ...receiver,
    })
    return this.tokenizeApplePay(customer, nonce)
  }

  /** Saves the card whose nonce the payment sheet has returned, and chooses it for the next order. */
  async tokenizeApplePay(customer: Customer, nonce: string): Promise<Customer> {
    try {
      const answer = await withSpinner(() => customer.addCreditCard(nonce))
      if (!succeeded(answer))
        throw new Error(`We couldn't complete the apple pay payment: ${answer.description ?? ''}`)
      if (answer.data?.new_card) chooseCard(customer, answer.data.new_card)
    } catch (failure) {
      messages().failure(failure)
      throw failure
    }
    tracker().trackEvent('Customer', 'tokenizeApplePay', customer.id as PublicText)
    return customer
  }
}

export const paymentService = lazyService(() => new PaymentService())

function chooseCard(customer: Customer, { token, last_4 }: { token: string; last_4?: string }) {
  const chosen: CardChoice = { type: 'token', val: token, token, last_4, nonce: undefined }
  Object.assign(customer.cardChoice, chosen)
}
