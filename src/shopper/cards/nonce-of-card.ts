import { accepted } from '../../client/accepted'
import { orvix } from '../../client/orvix'
import { wordsFor } from '../../client/words-for'
import type { PayingCustomer } from '../../models/card-texts'
import { type CardFormData, cardNonce } from '../../outside/payments/card-nonce'
import { sameId } from '../../tools/same-id'

interface Payer extends PayingCustomer {
  id?: string
}

/**
 * Hands a shopper's card to the processor. What opens its door may have got lost as she came in. It may
 * take seconds, and whoever has signed in since must not get her card: then this fails.
 */
export async function nonceOfCard(payer: Payer, card: CardFormData, whoIsHere: () => Payer | null) {
  const token = payer.client_token || (await freshToken())
  const nonce = await cardNonce(token, card)
  if (sameId(whoIsHere()?.id, payer.id)) return nonce
  throw { message: 'Please sign in first.' }
}

async function freshToken(): Promise<string> {
  const details = await accepted(orvix().userDetails()).catch((failure): never => {
    throw { message: wordsFor(failure) }
  })
  return details?.Token ?? ''
}
