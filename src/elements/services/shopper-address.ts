import type { AddressRecord } from '../../client/records/address'
import { customerStore } from '../../models/customer-store'
import { logIfBug } from '../../tools/bugs'
import { addressManager } from './address-manager'
import { backendApi } from './backend-api'

type ShopperAddress = Pick<AddressRecord, 'full_address'>

/**
 * The address that the shopper has chosen last. Without one, the home address, or else the town that the
 * backend guesses from the network connection.
 */
export async function findShopperAddress(): Promise<ShopperAddress | undefined> {
  const last = await addressManager.getLastLocation().catch(logIfBug)
  if (last?.address) return { full_address: last.address }
  const homeAddress = customerStore().getCustomer()?.default_address
  if (homeAddress?.full_address) return homeAddress
  const { city, zip, country_code } = (await backendApi.getLocationData()) ?? {}
  const full_address = [city, zip, country_code].filter(Boolean).join(' ')
  return full_address ? { full_address } : undefined
}

/**
 * Calls `onChange` with the shopper's new home address, unless the shopper has chosen another address. After a
 * sign-out, `onChange` gets the result of `findShopperAddress`, so that the next shopper doesn't see the home
 * address. Returns a function that removes `onChange`.
 */
export function onHomeAddressChange(
  onChange: (address: ShopperAddress | undefined) => void,
): () => void {
  let lastHome: string | undefined
  return customerStore().onCustomerChange(async customer => {
    const home = customer?.default_address
    const address = home?.full_address
    if (address === lastHome) return
    lastHome = address
    if (address && (await addressManager.hasShopperReplacedHome(address))) return
    const next = address ? home : await findShopperAddress().catch(logIfBug)
    if (address === lastHome) onChange(next)
  })
}
