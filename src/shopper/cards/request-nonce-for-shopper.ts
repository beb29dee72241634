import { dataOrThrow } from '../../client/data-or-throw'
import { failureText } from '../../client/failure-text'
import { orvix } from '../../client/orvix'
import type { PayingCustomer } from '../../models/card-texts'
import { type CardFormData, requestCardNonce } from '../../outside/payments/card-nonce'
import { sameId } from '../../tools/same-id'

interface Payer extends PayingCustomer {
  id?: string
}

/**
 * Hands a shopper's card to the processor. What opens its door may have got lost as she came in. It may
 * take seconds, and whoever has signed in since must not get her card: then this fails.
 */
export async function requestNonceForShopper(
  payer: Payer,
  card: CardFormData,
  whoIsHere: () => Payer | null,
) {
  const token = payer.client_token || (await freshToken())
  const nonce = await requestCardNonce(token, card)
  if (sameId(whoIsHere()?.id, payer.id)) return nonce
  throw { message: 'Please sign in first.' }
}

async function freshToken(): Promise<string> {
  const details = await dataOrThrow(orvix().userDetails()).catch((failure): never => {
    throw { message: failureText(failure) }
  })
  return details?.Token ?? ''
}
