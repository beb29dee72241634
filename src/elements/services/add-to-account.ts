import { type RemoteName, register } from '../../bridge/remote-function'
import type { ApiResult } from '../../client/api-result'
import type { AddressRecord } from '../../client/records/address'
import { customerStore } from '../../models/customer-store'
import { PaymentMethod } from '../../models/payment-method'

/** In ms. A card's bank may take its time. */
const ANSWERED_WITHIN = 90_000
/** What is stored is announced at once. Of a refusal some owners only tell in their own window. */
const ANNOUNCED_WITHIN = 5_000

/** Stores a card with the shopper's account, from a nonce of the processor. Fails with the reason. */
export async function addCardToAccount(nonce: string): Promise<PaymentMethod> {
  const { new_card } = await stored<{ new_card: object }>(
    'card',
    'Customer_CustomerCreditCardAdded',
    () => customerStore().addCreditCard(nonce),
  )
  return new PaymentMethod(new_card as PaymentMethod)
}

export async function addAddressToAccount(address: AddressRecord): Promise<AddressRecord> {
  const { new_address } = await stored<{ new_address: AddressRecord }>(
    'address',
    'Customer_CustomerAddressAdded',
    () => customerStore().addDeliveryAddress(address),
  )
  return new_address
}

type Announcement = RemoteName & `Customer_Customer${string}Added`

/** Who hears of the next ones. A page's handlers stay for its life, so there is one for each. */
const listeners = new Map<Announcement, (data: never) => void>()

/**
 * The account's window makes one change after the other, and announces each just before it answers.
 * An announcement that comes earlier is about another one, like a try that was given up here.
 */
async function stored<Data>(
  what: string,
  name: Announcement,
  request: () => Promise<unknown>,
): Promise<Data> {
  if (!listeners.has(name))
    register(name, async ({ data }: ApiResult) => listeners.get(name)?.(data as never))
  let latest: Data | undefined
  const next = new Promise<void>(resolve => {
    listeners.set(name, (data: Data) => {
      latest = data
      resolve()
    })
  })
  const silence = new Error(`We couldn’t save the ${what}. Please try again.`)
  const within = (ms: number, answer: Promise<unknown>) =>
    Promise.race([
      answer,
      new Promise<never>((_, reject) => {
        setTimeout(() => reject(silence), ms)
      }),
    ])
  await within(ANSWERED_WITHIN, request())
  await within(ANNOUNCED_WITHIN, next)
  if (!latest) throw silence
  return latest
}
