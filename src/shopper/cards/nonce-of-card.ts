import { accepted } from '../../client/accepted'
import { orvix } from '../../client/orvix'
import { wordsFor } from '../../client/words-for'
import type { PayingCustomer } from '../../models/card-texts'
import { type CardData, cardNonce } from '../../outside/payments/card-nonce'

/** Hands a shopper's card to the processor. What opens its door may have got lost as she came in. */
export async function nonceOfCard({ client_token }: PayingCustomer, card: CardData) {
  const token = client_token || (await freshToken())
  return cardNonce(token, card)
}

async function freshToken(): Promise<string> {
  const details = await accepted(orvix().userDetails()).catch((failure): never => {
    throw { message: wordsFor(failure) }
  })
  return details?.Token ?? ''
}
