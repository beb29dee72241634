// @vitest-environment jsdom
import '../../stand-ins/own-messages'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../stand-ins/backend/backend'
import { NEWPORT, PROVIDENCE } from '../../stand-ins/backend/shop/stores'
import { openBackend } from '../../stand-ins/open-backend'
import { ADA, JUNES_HOME } from '../../stand-ins/shoppers'
import { call, register } from '../bridge/remote-function'
import type { RemoteCustomer } from '../bridge/remote-functions'
import { orvix } from '../client/orvix'
import { Customer } from '../models/customer'
import { merchants } from '../models/merchants-service'
import { customerService } from '../shopper/customer-service'
import { editProfileData } from '../shopper/profile/edit-profile'
import { showAddresses } from './customer-profile-lists'
import { CustomerProfileWidgetController } from './customer-profile-widget-controller'

const told: string[] = []
let heard: RemoteCustomer | null | undefined
register('CustomerProfile_customerChanged', async customer => {
  heard = customer
  told.push(`it is ${customer ? (customer.name ?? 'not known') : 'nobody'}`)
})
for (const message of ['customerLoggedIn', 'customerLoggedOut', 'openUs'] as const)
  register(`CustomerProfile_${message}`, async () => {
    told.push(message)
  })

const page = new CustomerProfileWidgetController('CustomerProfile')
page.start()

let backend: Backend
beforeEach(async () => {
  backend = await openBackend()
  // With its record the store is there at once, and not only after her.
  await call('CustomerProfile_setMerchant', await merchants().getMerchant(PROVIDENCE))
  heard = undefined
  await customerService().createUser(ADA, PROVIDENCE)
  // Her store credit comes later, and tells once more who she is.
  await vi.waitFor(() => expect(heard?.storeCredits).toBeDefined())
  expect(asked('getMerchantRelatedInfo')).toBe(1)
  told.length = 0
})
afterEach(async () => {
  // Whoever stayed in would be looked for at the next backend, which does not know her.
  await customerService().logout()
  await vi.waitFor(() => expect(told.at(-1)).toBe('it is nobody'))
  await backend.close()
})

const asked = (operation: string) =>
  backend.requests.filter(request => request.operation === operation).length

test('other windows have her changed, and hear why something was refused', async () => {
  const ada = () => customerService().getCustomer()
  await call('CustomerProfile_phoneChange', '4015550111')
  expect(ada()?.phone_number).toBe('4015550111')
  await call('CustomerProfile_phoneChange', { number: '4015550122' })
  expect(ada()?.phone_number).toBe('4015550122')
  await call('CustomerProfile_addDeliveryAddress', { address: JUNES_HOME, params: true as never })
  expect(ada()?.default_address?.city).toBe('Providence')

  backend.faults.refuse('deleteDeliveryAddress', { result: 1, description: 'On its way there.' })
  const [address] = ada()!.deliveryAddresses
  const removal = call('CustomerProfile_removeDeliveryAddress', { address: address! })
  await expect(removal).rejects.toMatchObject({ description: 'On its way there.' })
})

test('a sign-out waits for nobody; one that got lost opens the panel and leaves her in', async () => {
  const since = () => told.slice(told.indexOf('customerLoggedOut'))
  backend.faults.break('signOut', 500)
  await call('CustomerProfile_customerLogout')
  await vi.waitFor(() => expect(since()).toEqual(['customerLoggedOut', 'it is Ada', 'openUs']))
  backend.faults.heal()
  await call('CustomerProfile_customerLogout')
  await vi.waitFor(() => expect(since().slice(3)).toEqual(['customerLoggedOut', 'it is nobody']))
})

test('who is asked to sign in before her cookies are read goes on without doing so', async () => {
  await call('CustomerProfile_customerLogin', { stayOpen: false, from: 'cart' })
  await call('CustomerProfile_loadFromCookie')
  await call('CustomerProfile_loadFromCookie')
  await vi.waitFor(() => expect(told).toContain('customerLoggedIn'))
  const entries = () => told.filter(message => message === 'customerLoggedIn')
  expect(entries()).toHaveLength(1)
  // The cart's page may ask before it has heard of her.
  await call('CustomerProfile_customerLogin', { stayOpen: false, from: 'cart' })
  await vi.waitFor(() => expect(entries()).toHaveLength(2))
})

test('whoever asks for the cookies’ shopper hears each time that it is nobody', async () => {
  await call('CustomerProfile_customerLogout')
  await vi.waitFor(() => expect(told.at(-1)).toBe('it is nobody'))
  told.length = 0
  expect(await call('CustomerProfile_loadFromCookie')).toBeUndefined()
  await vi.waitFor(() => expect(told).toEqual(['it is nobody']))
})

test('a session that ended elsewhere is noticed with the first refusal', async () => {
  await orvix().signOut()
  const change = call('CustomerProfile_phoneChange', '4015550133')
  await expect(change).rejects.toMatchObject({ description: 'Please sign in first.' })
  await vi.waitFor(() => expect(told).toEqual(['it is nobody']))
  await expect(
    call('Customer_dispatchAction', {
      action_name: 'addCreditCard',
      action_params: { nonce: 'visa' },
    }),
  ).rejects.toMatchObject({ message: 'Please sign in first.' })
})

test('her credit is asked for once at each store', async () => {
  await call('CustomerProfile_setMerchant', PROVIDENCE)
  customerService().notifyChange()
  await call('CustomerProfile_setMerchant', NEWPORT)
  await vi.waitFor(() => expect(asked('getMerchantRelatedInfo')).toBe(2))
})

test('what is refused to her, although she is in, is not asked for again and again', async () => {
  backend.faults.refuse('getMerchantRelatedInfo', { result: 2, description: 'Not yours to see.' })
  await call('CustomerProfile_setMerchant', NEWPORT)
  await vi.waitFor(() => expect(asked('currentUser')).toBeGreaterThan(0))
  await new Promise(resolve => setTimeout(resolve, 300))
  expect(asked('currentUser')).toBeLessThan(4)
  expect(customerService().loggedIn()).toBe(true)
})

test('what lies open closes when somebody else has signed in in another tab', async () => {
  showAddresses()
  const edit = editProfileData(customerService(), 'email')
  await vi.waitFor(() => expect(document.querySelectorAll('.pm-modal, .pm-popup').length).toBe(2))
  await orvix().signOut()
  await Customer.createUser({ ...ADA, name: 'Bea', email: 'bea@example.com' }, PROVIDENCE)
  const tab = new BroadcastChannel('pellmora-customer')
  tab.postMessage('changed')
  await vi.waitFor(() => expect(told).toContain('it is Bea'))
  await edit
  expect(document.querySelector('.pm-modal, .pm-popup')).toBe(null)
  tab.close()
})
