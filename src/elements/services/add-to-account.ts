import { type RemoteName, register } from '../../bridge/remote-function'
import type { ApiResult } from '../../client/api-result'
import type { AddressRecord } from '../../client/records/address'
import { customerStore } from '../../models/customer-store'
import { PaymentMethod } from '../../models/payment-method'

/** In ms: how long this page waits until a card or an address is saved. The bank of a new card can be slow. */
const ANSWER_TIMEOUT_MS = 90_000
/**
 * In ms: how long this page waits for the record of a new card or address after the account page has answered
 * the request to add it. The record comes in a separate call, usually before that answer.
 *
 * If no record comes, the backend has refused the card or address. Some versions of the account page report a
 * refusal only to the shopper, and not to this page.
 */
const ADDED_RECORD_TIMEOUT_MS = 5_000

/**
 * Adds a card to the shopper's account. `nonce` is the payment processor's code for the card. Throws the
 * reason if the card can't be added.
 */
export async function addCardToAccount(nonce: string): Promise<PaymentMethod> {
  const { new_card } = await addAndWait<{ new_card: object }>(
    'card',
    'Customer_CustomerCreditCardAdded',
    () => customerStore().addCreditCard(nonce),
  )
  return new PaymentMethod(new_card as PaymentMethod)
}

export async function addAddressToAccount(address: AddressRecord): Promise<AddressRecord> {
  const { new_address } = await addAndWait<{ new_address: AddressRecord }>(
    'address',
    'Customer_CustomerAddressAdded',
    () => customerStore().addDeliveryAddress(address),
  )
  return new_address
}

/** The calls in which the account page sends the record of a new card or address. */
type CardOrAddressAddedCall = RemoteName & `Customer_Customer${string}Added`

/** The latest request's listener for each call. `register` can't replace a listener, but this map can. */
const listeners = new Map<CardOrAddressAddedCall, (data: never) => void>()

/**
 * Asks the account page to add a card or an address, and returns the new record. If several records have
 * arrived, the last one is returned: the others belong to earlier requests, which have timed out on this page.
 */
async function addAndWait<Data>(
  thing: string,
  name: CardOrAddressAddedCall,
  request: () => Promise<unknown>,
): Promise<Data> {
  if (!listeners.has(name))
    register(name, async ({ data }: ApiResult) => listeners.get(name)?.(data as never))
  let latest: Data | undefined
  const announced = new Promise<void>(resolve => {
    listeners.set(name, (data: Data) => {
      latest = data
      resolve()
    })
  })
  const timeoutError = new Error(`We couldn’t save the ${thing}. Please try again.`)
  const within = (ms: number, answer: Promise<unknown>) =>
    Promise.race([
      answer,
      new Promise<never>((_, reject) => {
        setTimeout(() => reject(timeoutError), ms)
      }),
    ])
  await within(ANSWER_TIMEOUT_MS, request())
  await within(ADDED_RECORD_TIMEOUT_MS, announced)
  if (!latest) throw timeoutError
  return latest
}
