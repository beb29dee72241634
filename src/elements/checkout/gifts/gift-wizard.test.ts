// @vitest-environment jsdom
import '../../../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../../../stand-ins/backend/shop/stores'
import { SHOPPER_ADA } from '../../../../stand-ins/shoppers'
import { startTestBackend } from '../../../../stand-ins/start-test-backend'
import { pellmoraWidget } from '../../../bridge/pellmora-widget'
import { call, register } from '../../../bridge/remote-function'
import { orvix } from '../../../client/orvix'
import { Customer } from '../../../models/customer'
import { customerStore } from '../../../models/customer-store'
import { inBackground } from '../../../tools/in-background'
import { GiftWizard, getGiftWizard } from './gift-wizard'

/**
 * Gathers the messages for the shopper, so that tests can count them and compare their texts.
 */
const shownMessages = vi.fn()
pellmoraWidget.__currentWidgetName = 'CorporateOrders'
register(
  'CorporateOrders_performAction' as never,
  (async ({ params }: { params: object }) => shownMessages(params)) as never,
)
// Answers the widget's requests in this same window, with the client that `orvix()` returns.
register('SDK_doJSON', async ({ method, url, data }) => orvix()._doJSON(method, url, data) as never)

const GIFT = {
  id: 'delorvaux-brut',
  merchant_id: PROVIDENCE_ID,
  quantity: 1,
  option: { option_id: 'delorvaux-brut-750ml-pvd', price: 44.99 },
}

let backend: Backend
let ada: Customer
let wizard: GiftWizard
// The order of these steps matters. The shopper and the gift must have arrived before `load`,
// because it reads both to start the order and its price. The last poll lets each test upload
// recipients at once.
beforeEach(async () => {
  shownMessages.mockReset()
  backend = await startTestBackend()
  ada = await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)
  await setSignedInCustomer(ada)
  inBackground(call('Cart_cartContentChanged', { products: [GIFT] }))
  wizard = new GiftWizard(PROVIDENCE_ID)
  await expect.poll(() => wizard.cart.hasProducts).toBe(true)
  wizard.load()
  await expect.poll(() => wizard.order?.savedOrder).toBeDefined()
})
afterEach(() => backend.close())

/**
 * The call runs in the background, so this waits until the store has the new shopper. The JSON
 * round trip sends plain data, as a message would, and keeps null as null for a sign-out.
 */
async function setSignedInCustomer(customer: Customer | null) {
  inBackground(call('Customer_CustomerChanged', JSON.parse(JSON.stringify(customer))))
  await expect.poll(() => customerStore().getCustomer()?.id ?? null).toBe(customer?.id ?? null)
}

/**
 * Uploads one row for each name, all with the same address, which is in quotation marks because it
 * contains commas. Without names, the file has only its heading line.
 */
function uploadRecipients(...names: string[]) {
  const rows = names.map(name => `${name},${name}@mail.example,,"1 Elm St, Providence, RI 02903",`)
  const text = ['Name,Email,Phone,Address,Gift Note', ...rows].join('\n')
  return wizard.upload({
    name: 'us.csv',
    arrayBuffer: async () => new TextEncoder().encode(text).buffer,
  })
}

const getBackendOrder = () => backend.database.customers[0]!.corporateOrders[0]!
const getSavedRecipients = () =>
  getBackendOrder().record.recipients!.map(({ name, address }) => [name, address?.city])
/**
 * Reads the drafts anew at each call, because an upload or a save can replace them.
 */
const getRecipientDrafts = () => wizard.order!.recipientDrafts

test('a company can order gifts for several people', async () => {
  // Leads to "add_recipients". An upload moves on to "edit_details" only from that step.
  await wizard.goForward()
  await uploadRecipients('Ines', 'Tobias', 'Mara')
  expect([wizard.step, getRecipientDrafts().length]).toEqual(['edit_details', 3])
  getRecipientDrafts()[0]!.setText('city', 'Newport')
  getRecipientDrafts()[1]!.setText('city', 'Bristol')
  getRecipientDrafts()[2]!.setText('name', '')
  // Saves only the first draft. The other two changes stay in their drafts, so the backend still
  // has Providence for both.
  await wizard.order!.save(getRecipientDrafts()[0]!)
  expect(getSavedRecipients().map(([, city]) => city)).toEqual([
    'Newport',
    'Providence',
    'Providence',
  ])

  await wizard.goBack()
  // Opening the payment saves all drafts. The third has no name and is refused, so the wizard
  // shows "edit_details" instead.
  await wizard.openStep('payment')
  expect([wizard.step, getRecipientDrafts()[2]!.refusal]).toEqual([
    'edit_details',
    'Who gets this gift?',
  ])
  getRecipientDrafts()[2]!.setText('name', 'Noor')
  // From "edit_details", this tries the payment again, and now the remaining changes are saved on
  // the way.
  await wizard.goForward()
  expect(wizard.step).toBe('payment')
  expect(getSavedRecipients()).toEqual([
    ['Ines', 'Newport'],
    ['Tobias', 'Bristol'],
    ['Noor', 'Providence'],
  ])
  const [first] = backend.requests.filter(({ operation }) => operation?.endsWith('updateRecipient'))
  const { name, address } = first!.parameters
  // Only the city has changed, but the whole address is sent.
  expect([name, Object(address).street_address]).toEqual([undefined, '1 Elm St'])

  // The page calls this after each render. Nothing is rendered here, so the test has to call it to
  // get a price.
  wizard.updateOrderAndPrice()
  await expect.poll(() => wizard.canPlaceOrder).toBe(true)
  // A failure while ordering must leave a message and an order that can be placed again.
  backend.faults.break('corporateOrders.get', 503)
  wizard.placeOrder()
  await expect.poll(() => wizard.order?.orderProblem).toContain('try again')
  await expect.poll(() => wizard.canPlaceOrder).toBe(true)
  backend.faults.heal()
  // The second call comes before the first has an answer. The order is locked by then but not
  // placed yet. The total below is that of one order: 3 recipients × 44.99 = 134.97.
  wizard.placeOrder()
  wizard.placeOrder()
  expect([wizard.order?.placedOrder, wizard.order?.isLocked]).toEqual([undefined, true])
  await expect.poll(() => wizard.order?.placedOrder).toBeDefined()
  expect(getBackendOrder()).toMatchObject({ gifts: ['1 delorvaux-brut'], total: 134.97 })
  // Leaving the payment and returning must keep the placed order, and must not allow placing it a
  // second time.
  await wizard.goBack()
  await wizard.goForward()
  expect([wizard.order?.placedOrder?.id, wizard.canPlaceOrder]).toEqual([
    getBackendOrder().record.id,
    false,
  ])
  expect(wizard.tabs.map(({ subtitle, isDone }) => [subtitle, isDone])).toEqual([
    ['1 Product', true],
    ['3 Recipients', true],
    ['', true],
    ['', true],
  ])

  // After an order, a new list of recipients belongs to the next order.
  await uploadRecipients('Ada')
  expect([wizard.order?.placedOrder, wizard.order?.isLocked, getRecipientDrafts().length]).toEqual([
    undefined,
    false,
    1,
  ])
  // The placed order stays at the backend next to the new one.
  expect(backend.database.customers[0]!.corporateOrders).toHaveLength(2)
})

test('if the shopper undoes a change during its save, the order has the old text', async () => {
  await uploadRecipients('Ines')
  const [draft] = getRecipientDrafts()
  draft!.setText('city', 'Newport')
  // Holds back the answer, so that the next change falls into the time of the running save.
  const held = backend.faults.holdAnswers('corporateOrders.updateRecipient')
  const saving = wizard.order!.save(draft!)
  await held.waitForRequests()
  // The draft again has the text from before the save, but "Newport" is already on its way.
  // Comparing only with the last known record would find no change, and the gift would go to
  // Newport. So opening the payment has to send "Providence" as well.
  draft!.setText('city', 'Providence')
  const opening = wizard.openStep('payment')
  // Must come before the `await`, since both promises depend on the held answer.
  held.releaseAll()
  await Promise.all([saving, opening])
  expect([wizard.step, getSavedRecipients()]).toEqual(['payment', [['Ines', 'Providence']]])
})

test('an empty or refused list of recipients does not replace the last list', async () => {
  await wizard.goForward()
  await uploadRecipients('Ines')
  // Returns to "add_recipients", where a successful upload would change the step. So the unchanged
  // step below shows that neither upload was accepted.
  await wizard.goBack()
  await uploadRecipients()
  backend.faults.refuse('corporateOrders.uploadRecipients', { result: 6, description: 'Too long.' })
  await uploadRecipients('Tobias')
  expect([wizard.step, getSavedRecipients()[0]![0]]).toEqual(['add_recipients', 'Ines'])
  await expect
    .poll(() => shownMessages.mock.calls.map(([{ type, message }]) => `${type}: ${message}`))
    .toEqual(['Error: This list has no recipients below its first line.', 'Error: Too long.'])
  backend.faults.heal()
  // Unlike a refusal, a dropped call does not end the upload: the wizard moves on, and the count
  // of messages stays at 2.
  backend.faults.break('corporateOrders.uploadRecipients', 'dropped')
  await uploadRecipients('Tobias')
  expect([wizard.step, getRecipientDrafts().length, shownMessages.mock.calls.length]).toEqual([
    'edit_details',
    1,
    2,
  ])
})

test('if another window has replaced the list of recipients, a message says that a change is lost', async () => {
  await uploadRecipients('Ines', 'Tobias')
  const before = getBackendOrder().record.recipients!
  // The first recipient keeps its id, and the second is replaced by one with another id and no
  // address.
  getBackendOrder().record.recipients = [before[0]!, { id: 'noor', name: 'Noor' }]
  getRecipientDrafts()[0]!.setText('city', 'Newport')
  getRecipientDrafts()[1]!.setText('city', 'Newport')
  // The draft's recipient no longer exists at the backend, so the save reports false and the
  // drafts follow the new list. The first draft keeps its typed city, although it has not been
  // saved yet.
  expect(await wizard.order!.save(getRecipientDrafts()[1]!)).toBe(false)
  expect(getRecipientDrafts().map(({ values }) => [values.name, values.city])).toEqual([
    ['Ines', 'Newport'],
    ['Noor', ''],
  ])
  await expect.poll(() => shownMessages.mock.calls.length).toBe(1)
  // Sends the change that outlived the new list. The new recipient has no address, so its city is
  // an empty text in the draft but undefined at the backend.
  await wizard.order!.saveAll()
  expect(getSavedRecipients()).toEqual([
    ['Ines', 'Newport'],
    ['Noor', undefined],
  ])
})

test('a shopper’s recipients are gone after the sign-out', async () => {
  await uploadRecipients('Ines')
  await wizard.openStep('edit_details')
  // The sign-out happens while this upload waits for its answer.
  const held = backend.faults.holdAnswers('corporateOrders.uploadRecipients')
  const late = uploadRecipients('Tobias')
  await held.waitForRequests()
  await setSignedInCustomer(null)
  expect([wizard.step, wizard.order, wizard.tabs[1]!.subtitle]).toEqual([
    'choose_gift',
    undefined,
    '',
  ])
  // The answer now belongs to an order that the wizard has dropped. It must not change the step,
  // add recipients to the next shopper's order or show a message.
  held.releaseAll()
  await late
  await setSignedInCustomer(
    await Customer.createUser({ ...SHOPPER_ADA, email: 'ben@example.com' }, PROVIDENCE_ID),
  )
  // Reading the order for the new shopper starts a new one, so `load` isn't needed here.
  wizard.updateOrderAndPrice()
  await expect.poll(() => wizard.order?.savedOrder).toBeDefined()
  expect([getRecipientDrafts().length, wizard.step, shownMessages.mock.calls.length]).toEqual([
    0,
    'choose_gift',
    0,
  ])
})

test('a gift order keeps what the shopper has typed until it is placed', async () => {
  // The other tests construct their wizards directly. Only `getGiftWizard` remembers one for each
  // store.
  wizard = getGiftWizard(PROVIDENCE_ID)
  wizard.load()
  await expect.poll(() => wizard.order?.savedOrder).toBeDefined()
  await uploadRecipients('Ines')
  getRecipientDrafts()[0]!.setText('city', 'Newport')
  expect(getGiftWizard(PROVIDENCE_ID)).toBe(wizard)
  await wizard.openStep('payment')
  wizard.updateOrderAndPrice()
  await expect.poll(() => wizard.canPlaceOrder).toBe(true)
  // Places the order without `wizard.placeOrder`, so the cart keeps its gifts. The placed order
  // alone makes the next `getGiftWizard` return a new wizard.
  await wizard.order!.place()
  expect(wizard.order?.placedOrder).toBeDefined()
  expect(getGiftWizard(PROVIDENCE_ID)).not.toBe(wizard)
})

test('an order that did not load can be loaded again', async () => {
  backend.faults.break('corporateOrders.getCurrentOrder', 503)
  // The wizard from `beforeEach` has already loaded its order, so the failure needs a new one.
  wizard = new GiftWizard(PROVIDENCE_ID)
  wizard.load()
  await expect.poll(() => wizard.order?.loadError).toContain('try again')
  // Recipients can't be added before the saved order is known.
  expect(wizard.tabs[1]!.disabled).toBe(true)
  backend.faults.heal()
  await wizard.order!.load()
  expect([wizard.order!.loadError, wizard.tabs[1]!.disabled]).toEqual(['', false])
})
