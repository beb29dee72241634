import { call, register } from '../bridge/remote-function'
import type { CustomerData } from '../bridge/remote-functions'
import type { AddressRecord } from '../client/records/address'
import { inBackground } from '../tools/in-background'
import type { PickedAddress } from '../widgets/inline/product-offers-inline-widget'
import { sidePanels } from './panels/side-panels'

/** This address is saved as soon as the shopper signs in. */
let unsavedAddress: AddressRecord | undefined
let lastPickedAddress: string | undefined

/** Saves the address for which the shopper has asked for offers, as the default address in their account. */
export async function saveAsDefaultAddress({ address, addressObj }: PickedAddress) {
  // Several parts of the page may report the same address, which is saved only once.
  if (!addressObj || address === lastPickedAddress) return
  lastPickedAddress = address
  unsavedAddress = addressObj
  await saveUnsavedAddress(await call('Customer_getCustomer'))
}

register('Customer_CustomerChanged', saveUnsavedAddress)

async function saveUnsavedAddress(customer: CustomerData | null) {
  const address = unsavedAddress
  if (!customer?.id || !address) return
  unsavedAddress = undefined
  const account = await sidePanels().ensureWidget('customerProfile')
  const { deliveryAddresses = [] } = customer as { deliveryAddresses?: AddressRecord[] }
  const stored = deliveryAddresses.find(
    ({ street_address, zipcode }) =>
      street_address === address.street_address && zipcode === address.zipcode,
  )
  if (!stored) inBackground(account.addDeliveryAddress({ address, params: { default: true } }))
  else if (!stored.default)
    inBackground(account.editDeliveryAddress({ address: stored, isDefault: { default: true } }))
}
