import type { AddressRecord } from '../../client/records/address'
import { customerStore } from '../../models/customer-store'
import { logIfBug } from '../../tools/bugs'
import { addressManager } from './address-manager'
import { orvixApi } from './orvix-api'

type KnownRecord = Pick<AddressRecord, 'full_address'>

/** The last address that the shopper chose, else her own, else where the network is. */
export async function shopperAddress(): Promise<KnownRecord | undefined> {
  const last = await addressManager.getLastLocation().catch(logIfBug)
  if (last?.address) return { full_address: last.address }
  const own = customerStore().getCustomer()?.default_address
  if (own?.full_address) return own
  const { city, zip, country_code } = (await orvixApi.getLocationData()) ?? {}
  const full_address = [city, zip, country_code].filter(Boolean).join(' ')
  return full_address ? { full_address } : undefined
}

/**
 * Tells of the shopper's own address when it is news. Her record comes again with each card and page, and
 * she may have chosen another place. When she has left, it tells what is known without her: where she
 * lives is nothing for the next one to read. Returns its end.
 */
export function onHomeAddressChange(tell: (address: KnownRecord | undefined) => void): () => void {
  let known: string | undefined
  return customerStore().onCustomerChange(async customer => {
    const home = customer?.default_address
    const address = home?.full_address
    if (address === known) return
    known = address
    if (address && (await addressManager.isChosenOver(address))) return
    const next = address ? home : await shopperAddress().catch(logIfBug)
    if (address === known) tell(next)
  })
}
