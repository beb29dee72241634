import { dataOrThrow } from '../../client/data-or-throw'
import { failureText } from '../../client/failure-text'
import { orvix } from '../../client/orvix'
import type { CustomerPaymentFields } from '../../models/card-texts'
import { type CardFormData, requestCardNonce } from '../../outside/payments/card-nonce'
import { sameId } from '../../tools/same-id'

interface PayingCustomer extends CustomerPaymentFields {
  id?: string
}

/**
 * Sends a card to the payment processor, and returns a nonce: a text with which the backend can use the card
 * once. Fails if another shopper has signed in meanwhile: the card must not be stored in their account.
 */
export async function requestNonceForShopper(
  payer: PayingCustomer,
  card: CardFormData,
  currentCustomer: () => PayingCustomer | null,
) {
  const token = payer.client_token || (await loadProcessorToken())
  const nonce = await requestCardNonce(token, card)
  if (sameId(currentCustomer()?.id, payer.id)) return nonce
  throw { message: 'Please sign in first.' }
}

/** Loads the token without which the payment processor accepts no card. */
async function loadProcessorToken(): Promise<string> {
  const details = await dataOrThrow(orvix().userDetails()).catch((failure): never => {
    throw { message: failureText(failure) }
  })
  return details?.Token ?? ''
}
