import { failureText } from '../../client/failure-text'
import { withAnswerTimeout } from '../ask-outside-service'
import { type CardClient, createCardClient, NO_ANSWER_TEXT } from './braintree'

/** A card as the shopper has typed it, with an expiration date like "03/27". */
export interface CardFormData {
  cardholderName: string
  number: string
  expirationDate: string
  cvv: string
  zipcode: string
}

/**
 * The error messages for a card, by the name of the wrong field, like "cvv". If no field is wrong, `error` has
 * the only message. This is a plain object: of an `Error`, other windows get only the name and the message.
 */
export type CardFieldErrors = Record<string, string>

/**
 * An error from the payment processor. For a group of fields, like the billing address, `fieldErrors` has the
 * errors of its fields.
 */
interface ProcessorFieldError {
  field: string
  message?: string
  fieldErrors?: ProcessorFieldError[]
}

/**
 * Sends a card to the payment processor. Resolves to a nonce, a one-time code with which the backend can
 * charge the card.
 */
export async function requestCardNonce(clientToken: string, card: CardFormData): Promise<string> {
  const client = await createCardClient(clientToken).catch((failure): never => {
    throw { error: failureText(failure) } satisfies CardFieldErrors
  })
  const { nonce } = await tokenize(client, card).catch((failure): never => {
    throw fieldErrorsOf(failure)
  })
  return nonce
}

async function tokenize(client: CardClient, card: CardFormData) {
  const { cardholderName, number, expirationDate, cvv, zipcode: postalCode } = card
  const creditCard = { cardholderName, number, expirationDate, cvv, billingAddress: { postalCode } }
  const request = {
    endpoint: 'payment_methods/credit_cards',
    method: 'post',
    data: { creditCard },
  }
  const { creditCards } = await withAnswerTimeout(client.request(request), NO_ANSWER_TEXT)
  return creditCards[0]!
}

function fieldErrorsOf(failure: {
  details?: { originalError?: { fieldErrors?: ProcessorFieldError[] } }
}) {
  const [card] = failure?.details?.originalError?.fieldErrors ?? []
  if (!card) return { error: 'Unexpected error occured' }
  const errors: CardFieldErrors = {}
  collectMessages(card.fieldErrors ?? [], errors)
  return errors
}

function collectMessages(fieldErrors: ProcessorFieldError[], errors: CardFieldErrors) {
  for (const { field, message = '', fieldErrors: innerErrors } of fieldErrors)
    if (innerErrors) collectMessages(innerErrors, errors)
    else errors[field] = message
}
