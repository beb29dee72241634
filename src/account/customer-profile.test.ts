// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../stand-ins/backend/backend'
import { NEWPORT_ID, PROVIDENCE_ID } from '../../stand-ins/backend/shop/stores'
import { HOME_ADDRESS, SHOPPER_ADA } from '../../stand-ins/shoppers'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import { call, register } from '../bridge/remote-function'
import type { CustomerData } from '../bridge/remote-functions'
import { orvix } from '../client/orvix'
import { Customer } from '../models/customer'
import { merchantsService } from '../models/merchants-service'
import { customerService } from '../shopper/customer-service'
import { editProfileData } from '../shopper/profile/edit-profile'
import { showAddresses } from './customer-profile-lists'
import { CustomerProfileWidgetController } from './customer-profile-widget-controller'

/**
 * The controller's messages to other windows, in order of arrival. Tests compare whole sequences,
 * so the order matters.
 */
const sentMessages: string[] = []
let reportedCustomer: CustomerData | null | undefined
register('CustomerProfile_customerChanged', async customer => {
  reportedCustomer = customer
  sentMessages.push(`it is ${customer ? (customer.name ?? 'not known') : 'nobody'}`)
})
for (const message of ['customerLoggedIn', 'customerLoggedOut', 'openUs'] as const)
  register(`CustomerProfile_${message}`, async () => {
    sentMessages.push(message)
  })

/**
 * One controller serves the whole file, because its calls are registered for the window. Its
 * fields, such as `stayOpen`, therefore carry over from one test to the next.
 */
const controller = new CustomerProfileWidgetController('CustomerProfile')
controller.start()

let backend: Backend
beforeEach(async () => {
  backend = await startTestBackend()
  // Sends the store's whole record, so that the page needn't load the record while the shopper signs in.
  await call('CustomerProfile_setMerchant', await merchantsService().getMerchant(PROVIDENCE_ID))
  // Without this reset, the wait for the store credit could end at once with a report from the
  // previous test.
  reportedCustomer = undefined
  await customerService().createUser(SHOPPER_ADA, PROVIDENCE_ID)
  // When Ada's store credit has loaded, the page sends Ada's profile again.
  await vi.waitFor(() => expect(reportedCustomer?.storeCredits).toBeDefined())
  // The credit isn't requested when the store is set, as nobody is signed in yet. Signing in
  // requests it, and the report that follows finds the same customer and store in
  // `creditLoadedFor`.
  expect(countRequests('getMerchantRelatedInfo')).toBe(1)
  // Drops the messages of the sign-in, so that a test sees just what it causes itself.
  sentMessages.length = 0
})
afterEach(async () => {
  // The next test's backend would not know a shopper who is still signed in.
  await customerService().logout()
  await vi.waitFor(() => expect(sentMessages.at(-1)).toBe('it is nobody'))
  await backend.close()
})

const countRequests = (operation: string) =>
  backend.requests.filter(request => request.operation === operation).length

test('other windows can change the shopper’s profile', async () => {
  const getAda = () => customerService().getCustomer()
  await call('CustomerProfile_phoneChange', '4015550111')
  expect(getAda()?.phone_number).toBe('4015550111')
  // `phoneChange` accepts the bare number or an object with `number`.
  await call('CustomerProfile_phoneChange', { number: '4015550122' })
  expect(getAda()?.phone_number).toBe('4015550122')
  // The boolean is the older form of `params`. `readAddressParams` turns true into `{ default:
  // true }`, so the new address becomes the default one.
  await call('CustomerProfile_addDeliveryAddress', { address: HOME_ADDRESS, params: true as never })
  expect(getAda()?.default_address?.city).toBe('Providence')

  backend.faults.refuse('deleteDeliveryAddress', { result: 1, description: 'On its way there.' })
  const [address] = getAda()!.deliveryAddresses
  // The handler awaits the change, so the backend's refusal rejects the call in the window that
  // asked.
  const removal = call('CustomerProfile_removeDeliveryAddress', { address: address! })
  await expect(removal).rejects.toMatchObject({ description: 'On its way there.' })
})

test('after a failed sign-out, the panel opens with the same shopper', async () => {
  // `indexOf` finds the first sign-out, so the list keeps the messages of both attempts.
  const getMessagesSinceLogout = () => sentMessages.slice(sentMessages.indexOf('customerLoggedOut'))
  backend.faults.break('signOut', 500)
  await call('CustomerProfile_customerLogout')
  // `customerLoggedOut` comes first because the other page doesn't wait for the backend. The
  // failure then reports Ada again and opens the panel.
  await vi.waitFor(() =>
    expect(getMessagesSinceLogout()).toEqual(['customerLoggedOut', 'it is Ada', 'openUs']),
  )
  backend.faults.heal()
  await call('CustomerProfile_customerLogout')
  await vi.waitFor(() =>
    expect(getMessagesSinceLogout().slice(3)).toEqual(['customerLoggedOut', 'it is nobody']),
  )
})

test('a page that asks for a sign-in gets an answer if the shopper is still signed in by cookies', async () => {
  // Ada is signed in already, so this request is completed at once, which also sets `stayOpen`
  // back to true.
  await call('CustomerProfile_customerLogin', { stayOpen: false, from: 'cart' })
  await call('CustomerProfile_loadFromCookie')
  // Neither load reports a sign-in: the id is unchanged and `stayOpen` is true again.
  await call('CustomerProfile_loadFromCookie')
  await vi.waitFor(() => expect(sentMessages).toContain('customerLoggedIn'))
  const getSignInMessages = () => sentMessages.filter(message => message === 'customerLoggedIn')
  expect(getSignInMessages()).toHaveLength(1)
  // The cart's page may ask again before it knows that Ada is signed in.
  await call('CustomerProfile_customerLogin', { stayOpen: false, from: 'cart' })
  await vi.waitFor(() => expect(getSignInMessages()).toHaveLength(2))
})

test('the panel stays open if a link on the site asks a signed-in shopper to sign in', async () => {
  // Without `stayOpen` the controller's field becomes false, but without `from` the request ends
  // before `completeSignIn`.
  await call('CustomerProfile_customerLogin', {})
  // Opening the panel loads the account again. Ada's id is the same as before, so this doesn't
  // count as a sign-in, although `stayOpen` is false.
  await call('CustomerProfile_opened')
  await vi.waitFor(() => expect(sentMessages).toContain('it is Ada'))
  // Messages come in order: those of a sign-in would be here before this answer.
  await call('CustomerProfile_getCustomer')
  expect(sentMessages).not.toContain('customerLoggedIn')
  // Closing the panel sets `stayOpen` back to true for the tests that follow.
  await call('CustomerProfile_closed')
})

test('after a sign-out, each request for the shopper tells all windows that nobody is signed in', async () => {
  await call('CustomerProfile_customerLogout')
  await vi.waitFor(() => expect(sentMessages.at(-1)).toBe('it is nobody'))
  // The sign-out has already reported nobody. Clearing the list proves that the next report comes
  // from `loadFromCookie`.
  sentMessages.length = 0
  expect(await call('CustomerProfile_loadFromCookie')).toBeUndefined()
  await vi.waitFor(() => expect(sentMessages).toEqual(['it is nobody']))
})

test('the first refused request shows that the shopper was signed out elsewhere', async () => {
  // Ends the session through the client alone, so `customerService` still holds Ada until a
  // request is refused.
  await orvix().signOut()
  const change = call('CustomerProfile_phoneChange', '4015550133')
  await expect(change).rejects.toMatchObject({ description: 'Please sign in first.' })
  // The refusal starts a session check, which finds nobody signed in and reports it.
  await vi.waitFor(() => expect(sentMessages).toEqual(['it is nobody']))
  await expect(
    call('Customer_dispatchAction', {
      action_name: 'addCreditCard',
      action_params: { nonce: 'visa' },
    }),
  ).rejects.toMatchObject({ message: 'Please sign in first.' })
})

// The setup has already loaded the credit for Providence. Setting that store again and repeating
// the change notice add no request, and Newport adds the second.
test('the store credit is loaded once for each store', async () => {
  await call('CustomerProfile_setMerchant', PROVIDENCE_ID)
  customerService().notifyChange()
  await call('CustomerProfile_setMerchant', NEWPORT_ID)
  // `setMerchant` answers before the record has loaded, so the request has to be waited for.
  await vi.waitFor(() => expect(countRequests('getMerchantRelatedInfo')).toBe(2))
})

// A refusal starts a session check, the check clears `creditLoadedFor`, and the credit may then be
// requested and refused again. This test makes sure that the circle ends.
test('a refusal to a shopper who is signed in does not cause endless session checks', async () => {
  backend.faults.refuse('getMerchantRelatedInfo', { result: 2, description: 'Not yours to see.' })
  await call('CustomerProfile_setMerchant', NEWPORT_ID)
  await vi.waitFor(() => expect(countRequests('currentUser')).toBeGreaterThan(0))
  // Gives such a circle time to show itself in the number of requests.
  await new Promise(resolve => setTimeout(resolve, 300))
  expect(countRequests('currentUser')).toBeLessThan(4)
  expect(customerService().loggedIn()).toBe(true)
})

test('open lists and forms close when another shopper signs in in another tab', async () => {
  showAddresses()
  const edit = editProfileData(customerService(), 'email')
  // The address list and the form for the email must both be open before the shopper changes.
  await vi.waitFor(() => expect(document.querySelectorAll('.pm-modal, .pm-popup').length).toBe(2))
  // Bea replaces Ada through the client, past `customerService`, so this window still shows Ada
  // until the message on the channel arrives.
  await orvix().signOut()
  await Customer.createUser(
    { ...SHOPPER_ADA, name: 'Bea', email: 'bea@example.com' },
    PROVIDENCE_ID,
  )
  // Has the name of the channel that `watchSession` listens to. The message makes the page ask who
  // is signed in, and Bea's different id closes what Ada had open.
  const tab = new BroadcastChannel('pellmora-customer')
  tab.postMessage('changed')
  await vi.waitFor(() => expect(sentMessages).toContain('it is Bea'))
  // Settles once the form is gone; if it stayed open, the test would hang here.
  await edit
  expect(document.querySelector('.pm-modal, .pm-popup')).toBe(null)
  tab.close()
})
