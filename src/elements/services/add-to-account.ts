import { type RemoteName, register } from '../../bridge/remote-function'
import type { ApiResult } from '../../client/api-result'
import type { AddressRecord } from '../../client/records/address'
import { customerStore } from '../../models/customer-store'
import { PaymentMethod } from '../../models/payment-method'

/** In ms: the timeout for an answer. It is long, because the bank of a new card can be slow. */
const ANSWER_TIMEOUT_MS = 90_000
/**
 * In ms: how long this page waits for an announcement after the answer. The account's window, in which the
 * shopper has signed in, announces each card or address that it has added, usually before it answers. If it
 * announces nothing, the backend has refused the card or address. Some versions of the account's window show
 * the reason only to the shopper, and don't report it to this page.
 */
const ANNOUNCEMENT_TIMEOUT_MS = 5_000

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

type AnnouncementName = RemoteName & `Customer_Customer${string}Added`

/**
 * For each kind of announcement, the function that gets the next announcement. A registered handler can't be
 * removed from the page. So each kind has only one handler, which calls the function in this map.
 */
const listeners = new Map<AnnouncementName, (data: never) => void>()

/**
 * Sends a request to the account's window, and returns what was added. That window makes one change after the
 * other, and announces each just before it answers. So only the last announcement before the answer belongs
 * to this request: an earlier one can belong to a request for which this page no longer waits.
 */
async function addAndWait<Data>(
  thing: string,
  name: AnnouncementName,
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
  await within(ANNOUNCEMENT_TIMEOUT_MS, announced)
  if (!latest) throw timeoutError
  return latest
}
