import { failureText } from '../../client/failure-text'
import { failIfSilent } from '../ask-outside'
import { type CardClient, createCardClient, NO_ANSWER_TEXT } from './braintree'

/** A card as the shopper types it; the expiration date as in "03/27". */
export interface CardFormData {
  cardholderName: string
  number: string
  expirationDate: string
  cvv: string
  zipcode: string
}

/**
 * What is wrong with a card, by the processor's names of its fields (number, cvv, postalCode …), or
 * `error` when it is none of them. Plain data, because it crosses windows.
 */
export type CardFieldErrors = Record<string, string>

interface FieldError {
  field: string
  message?: string
  fieldErrors?: FieldError[]
}

/** Hands the card to the payment processor, which answers with a nonce that pays once. */
export async function requestCardNonce(clientToken: string, card: CardFormData): Promise<string> {
  const client = await createCardClient(clientToken).catch((failure): never => {
    throw { error: failureText(failure) } satisfies CardFieldErrors
  })
  const { nonce } = await tokenized(client, card).catch((failure): never => {
    throw fieldErrorsOf(failure)
  })
  return nonce
}

async function tokenized(client: CardClient, card: CardFormData) {
  const { cardholderName, number, expirationDate, cvv, zipcode: postalCode } = card
  const creditCard = { cardholderName, number, expirationDate, cvv, billingAddress: { postalCode } }
  const request = {
    endpoint: 'payment_methods/credit_cards',
    method: 'post',
    data: { creditCard },
  }
  const { creditCards } = await failIfSilent(client.request(request), NO_ANSWER_TEXT)
  return creditCards[0]!
}

function fieldErrorsOf(failure: { details?: { originalError?: { fieldErrors?: FieldError[] } } }) {
  const [card] = failure?.details?.originalError?.fieldErrors ?? []
  if (!card) return { error: 'Unexpected error occured' }
  const errors: CardFieldErrors = {}
  collect(card.fieldErrors ?? [], errors)
  return errors
}

/** The postal code stands below the billing address. */
function collect(fieldErrors: FieldError[], errors: CardFieldErrors) {
  for (const { field, message = '', fieldErrors: inner } of fieldErrors)
    if (inner) collect(inner, errors)
    else errors[field] = message
}
