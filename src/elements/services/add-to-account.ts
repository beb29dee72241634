import { type RemoteName, register } from '../../bridge/remote-function'
import type { ApiResult } from '../../client/api-result'
import type { AddressRecord } from '../../client/records/address'
import { customerStore } from '../../models/customer-store'
import { PaymentMethod } from '../../models/payment-method'

/**
 * In ms: how long this page waits for the answer after it has asked to add a card or an address. That can take
 * long, because the bank of a new card can be slow.
 */
const ANSWER_TIMEOUT_MS = 90_000
/**
 * In ms: how long this page waits for the added card or address after the answer, which doesn't contain it. The
 * window with the shopper's account announces the card or address in a separate call, usually before the
 * answer.
 *
 * If no such call comes, the backend has refused the card or address. Some versions of the account's window
 * show the reason only to the shopper, and don't report it to this page.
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

type AddedCallName = RemoteName & `Customer_Customer${string}Added`

/**
 * The functions that get the next added card and the next added address. A registered handler can't be removed
 * from the page. So each call has only one handler, which runs the function in this map.
 */
const listeners = new Map<AddedCallName, (data: never) => void>()

/**
 * Asks the window with the shopper's account to add a card or an address, and returns what was added. That
 * window adds one thing after the other, and announces each at about the time of its answer. So of several
 * announcements, the last one belongs to this request. The others can belong to earlier requests, for which
 * this page no longer waits.
 */
async function addAndWait<Data>(
  thing: string,
  name: AddedCallName,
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
