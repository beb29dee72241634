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
export async function storeCard(nonce: string): Promise<PaymentMethod> {
  const stored = announced<{ new_card: object }>('Customer_CustomerCreditCardAdded')
  const { new_card } = await soon(stored, customerStore().addCreditCard(nonce), 'card')
  return new PaymentMethod(new_card as PaymentMethod)
}

export async function storeAddress(address: AddressRecord): Promise<AddressRecord> {
  const stored = announced<{ new_address: AddressRecord }>('Customer_CustomerAddressAdded')
  const { new_address } = await soon(stored, customerStore().addDeliveryAddress(address), 'address')
  return new_address
}

async function soon<Stored>(stored: Promise<Stored>, request: Promise<unknown>, what: string) {
  const silence = new Error(`We couldn’t save the ${what}. Please try again.`)
  const after = (ms: number) =>
    new Promise<never>((_, reject) => {
      setTimeout(() => reject(silence), ms)
    })
  return Promise.race([stored, request.then(() => after(ANNOUNCED_WITHIN)), after(ANSWERED_WITHIN)])
}

type Announcement = RemoteName & `Customer_Customer${string}Added`

/** Who waits for the next one. A page's handlers stay for its life, so there is one for each. */
const waiting = new Map<Announcement, (data: never) => void>()

function announced<Data>(name: Announcement): Promise<Data> {
  if (!waiting.has(name))
    register(name, async ({ data }: ApiResult) => waiting.get(name)?.(data as never))
  return new Promise(resolve => {
    waiting.set(name, resolve)
  })
}
