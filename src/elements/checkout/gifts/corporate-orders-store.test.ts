// @vitest-environment jsdom
import '../../../../stand-ins/own-messages'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../../stand-ins/backend/backend'
import { PROVIDENCE } from '../../../../stand-ins/backend/shop/stores'
import { openBackend } from '../../../../stand-ins/open-backend'
import { ADA } from '../../../../stand-ins/shoppers'
import { pellmoraWidget } from '../../../bridge/pellmora-widget'
import { call, register } from '../../../bridge/remote-function'
import { orvix } from '../../../client/orvix'
import { Customer } from '../../../models/customer'
import { customerStore } from '../../../models/customer-store'
import { inBackground } from '../../../tools/in-background'
import { CorporateOrdersStore, corporateOrdersStoreFor } from './corporate-orders-store'

const shownMessages = vi.fn()
pellmoraWidget.__currentWidgetName = 'CorporateOrders'
// What `CompanyOrder` shows through `actions.showMessage` arrives here, so a test can count the
// messages and read their `type` and `message`.
register(
  'CorporateOrders_performAction' as never,
  (async ({ params }: { params: object }) => shownMessages(params)) as never,
)
register('SDK_doJSON', async ({ method, url, data }) => orvix()._doJSON(method, url, data) as never)

const GIFT = {
  id: 'delorvaux-brut',
  merchant_id: PROVIDENCE,
  quantity: 1,
  option: { option_id: 'delorvaux-brut-750ml-pvd', price: 44.99 },
}

let backend: Backend
let ada: Customer
let store: CorporateOrdersStore
beforeEach(async () => {
  shownMessages.mockReset()
  backend = await openBackend()
  ada = await Customer.createUser(ADA, PROVIDENCE)
  await reportCustomer(ada)
  // Nobody waits for this call, so the cart is polled below before a test relies on its gift.
  inBackground(call('Cart_cartContentChanged', { products: [GIFT] }))
  store = new CorporateOrdersStore(PROVIDENCE)
  await expect.poll(() => store.cart.hasProducts).toBe(true)
  // The first `begin` starts the loading of the order through `updatePurchase`. Its `reload` does
  // nothing yet, because there is no `model` until the answer is there.
  store.begin()
  await expect.poll(() => store.order?.model).toBeDefined()
})
afterEach(() => backend.close())

async function reportCustomer(customer: Customer | null) {
  // The round trip through JSON leaves plain data without methods; `null` stays `null` and stands
  // for a sign-out.
  inBackground(call('Customer_CustomerChanged', JSON.parse(JSON.stringify(customer))))
  await expect.poll(() => customerStore().getCustomer()?.id ?? null).toBe(customer?.id ?? null)
}

/**
 * Without names the file has just its heading, which is how a test gets an empty list. The address
 * is in quotes because it contains commas.
 */
function upload(...names: string[]) {
  const rows = names.map(name => `${name},${name}@mail.example,,"1 Elm St, Providence, RI 02903",`)
  const text = ['Name,Email,Phone,Address,Gift Note', ...rows].join('\n')
  // The promise also resolves when the upload fails: `CompanyOrder.upload` catches the error,
  // shows it and answers `false`.
  return store.upload({
    name: 'us.csv',
    arrayBuffer: async () => new TextEncoder().encode(text).buffer,
  })
}

/**
 * Looked up at each call, so that an assertion sees what the backend holds at that moment.
 */
const companyOrder = () => backend.shop.customers[0]!.companyOrders[0]!
const savedRecipients = () =>
  companyOrder().order.recipients!.map(({ name, address }) => [name, address?.city])
const recipientDrafts = () => store.order!.drafts

test('no change is lost, and the payment waits until the store has all changes', async () => {
  await store.goForward()
  await upload('Ines', 'Tobias', 'Mara')
  expect([store.step, recipientDrafts().length]).toEqual(['edit_details', 3])
  recipientDrafts()[0]!.type('city', 'Newport')
  recipientDrafts()[1]!.type('city', 'Bristol')
  recipientDrafts()[2]!.type('name', '')
  await store.order!.save(recipientDrafts()[0]!)
  // Just the first draft was sent. The other two changes are still on the page, so the backend
  // keeps the old city for them.
  expect(savedRecipients().map(([, city]) => city)).toEqual(['Newport', 'Providence', 'Providence'])

  // Leaving `edit_details` first proves that the refusal below brings the shopper back there, and
  // not merely that she stayed.
  await store.goBack()
  // `saveAll` goes through the changed drafts in their order: Bristol is saved, then the empty
  // name is refused and ends the loop. `select` then opens `edit_details` instead of `payment`.
  await store.select('payment')
  expect([store.step, recipientDrafts()[2]!.refusal]).toEqual([
    'edit_details',
    'Who gets this gift?',
  ])
  recipientDrafts()[2]!.type('name', 'Noor')
  await store.goForward()
  expect(store.step).toBe('payment')
  expect(savedRecipients()).toEqual([
    ['Ines', 'Newport'],
    ['Tobias', 'Bristol'],
    ['Noor', 'Providence'],
  ])
  const [first] = backend.requests.filter(({ operation }) => operation?.endsWith('updateRecipient'))
  const { name, address } = first!.parameters
  // An address is always sent as a whole.
  expect([name, Object(address).street_address]).toEqual([undefined, '1 Elm St'])

  store.updatePurchase()
  await expect.poll(() => store.canPlace).toBe(true)
  backend.faults.break('corporateOrders.get', 503)
  store.placeOrder()
  // The words of the failure have to outlast the new price: `place` keeps them in `said` before it
  // calls `preview`, after which the order can be placed again.
  await expect.poll(() => store.order?.problem).toContain('try again')
  await expect.poll(() => store.canPlace).toBe(true)
  backend.faults.heal()
  store.placeOrder()
  store.placeOrder()
  // Placing has begun but has no answer yet: `isLocked` is already true while `placed` is still
  // undefined.
  expect([store.order?.placed, store.order?.isLocked]).toEqual([undefined, true])
  await expect.poll(() => store.order?.placed).toBeDefined()
  // One bottle for each of three recipients: 3 × 44.99 = 134.97.
  expect(companyOrder()).toMatchObject({ gifts: ['1 delorvaux-brut'], total: 134.97 })
  await store.goBack()
  await store.goForward()
  expect([store.order?.placed?.id, store.canPlace]).toEqual([companyOrder().order.id, false])
  expect(store.tabs.map(({ subtitle, isDone }) => [subtitle, isDone])).toEqual([
    ['1 Product', true],
    ['3 Recipients', true],
    ['', true],
    ['', true],
  ])

  // After an order, a new list of recipients belongs to the next order.
  await upload('Ada')
  // As the last order is placed, `upload` first asks for the current one. Its id differs, so `ask`
  // opens it with a new seller and purchase, and nothing is locked.
  expect([store.order?.placed, store.order?.isLocked, recipientDrafts().length]).toEqual([
    undefined,
    false,
    1,
  ])
  // The placed order and the next one: the second call of `placeOrder` has not added another.
  expect(backend.shop.customers[0]!.companyOrders).toHaveLength(2)
})

test('a text that is typed back during its save is saved before the payment', async () => {
  await upload('Ines')
  const [draft] = recipientDrafts()
  draft!.type('city', 'Newport')
  const held = backend.faults.hold('corporateOrders.updateRecipient')
  const saving = store.order!.save(draft!)
  // The request must be on its way before the city is typed back, or the save would send the later
  // text.
  await held.waitForRequests()
  draft!.type('city', 'Providence')
  // `send` marks as saved what it sent, Newport, and not what is typed by then. The draft
  // therefore still counts as changed, and `saveAll` sends Providence too.
  const opening = store.select('payment')
  held.releaseAll()
  await Promise.all([saving, opening])
  expect([store.step, savedRecipients()]).toEqual(['payment', [['Ines', 'Providence']]])
})

test('an empty list or a refused one does not replace the last one', async () => {
  await store.goForward()
  await upload('Ines')
  await store.goBack()
  await upload()
  // An answer with a `result` is a refusal, so `upload` reports it at once and does not look
  // whether the list arrived.
  backend.faults.refuse('corporateOrders.uploadRecipients', { result: 6, description: 'Too long.' })
  await upload('Tobias')
  expect([store.step, savedRecipients()[0]![0]]).toEqual(['add_recipients', 'Ines'])
  await expect
    .poll(() => shownMessages.mock.calls.map(([{ type, message }]) => `${type}: ${message}`))
    .toEqual(['Error: This list has no recipients below its first line.', 'Error: Too long.'])
  backend.faults.heal()
  // Here the list arrives but its answer is lost. `upload` gets the order again, sees another
  // `peopleMark` and counts this as success, so there is no third message.
  backend.faults.break('corporateOrders.uploadRecipients', 'dropped')
  await upload('Tobias')
  expect([store.step, recipientDrafts().length, shownMessages.mock.calls.length]).toEqual([
    'edit_details',
    1,
    2,
  ])
})

test('a list from another window replaces this one, and a message says that a change is lost', async () => {
  await upload('Ines', 'Tobias')
  const before = companyOrder().order.recipients!
  // Ines keeps her id, Tobias is gone and Noor is new, as if another window had uploaded this
  // list.
  companyOrder().order.recipients = [before[0]!, { id: 'noor', name: 'Noor' }]
  recipientDrafts()[0]!.type('city', 'Newport')
  recipientDrafts()[1]!.type('city', 'Newport')
  expect(await store.order!.save(recipientDrafts()[1]!)).toBe(false)
  // The refusal makes `send` reload the order. Drafts are matched by recipient id: what was typed
  // for Ines stays, while the change for Tobias has no recipient left and causes the message.
  expect(recipientDrafts().map(({ values }) => [values.name, values.city])).toEqual([
    ['Ines', 'Newport'],
    ['Noor', ''],
  ])
  await expect.poll(() => shownMessages.mock.calls.length).toBe(1)
  await store.order!.saveAll()
  expect(savedRecipients()).toEqual([
    ['Ines', 'Newport'],
    ['Noor', undefined],
  ])
})

test('a shopper’s recipients are gone after the sign-out, also those of a pending upload', async () => {
  await upload('Ines')
  // An upload moves on by itself only from `add_recipients`, so this step has to be chosen.
  await store.select('edit_details')
  const held = backend.faults.hold('corporateOrders.uploadRecipients')
  const late = upload('Tobias')
  await held.waitForRequests()
  await reportCustomer(null)
  expect([store.step, store.order, store.tabs[1]!.subtitle]).toEqual(['choose_gift', undefined, ''])
  // The late answer reaches the `CompanyOrder` of the shopper who left, which the store no longer
  // holds.
  held.releaseAll()
  await late
  await reportCustomer(await Customer.createUser({ ...ADA, email: 'ben@example.com' }, PROVIDENCE))
  // Stands for the next drawing, which starts the loading for the new shopper's order.
  store.updatePurchase()
  await expect.poll(() => store.order?.model).toBeDefined()
  expect([recipientDrafts().length, store.step, shownMessages.mock.calls.length]).toEqual([
    0,
    'choose_gift',
    0,
  ])
})

test('an element that is created again keeps what was typed, until the order is placed', async () => {
  // The store from `beforeEach` was made directly and is not in the shared map, so this test takes
  // its own from there.
  store = corporateOrdersStoreFor(PROVIDENCE)
  store.begin()
  await expect.poll(() => store.order?.model).toBeDefined()
  await upload('Ines')
  recipientDrafts()[0]!.type('city', 'Newport')
  expect(corporateOrdersStoreFor(PROVIDENCE)).toBe(store)
  await store.select('payment')
  store.updatePurchase()
  await expect.poll(() => store.canPlace).toBe(true)
  await store.order!.place()
  expect(store.order?.placed).toBeDefined()
  expect(corporateOrdersStoreFor(PROVIDENCE)).not.toBe(store)
})

test('an order that did not load can be loaded again', async () => {
  backend.faults.break('corporateOrders.getCurrentOrder', 503)
  // The store from `beforeEach` already has its order, so a failing first load needs a new one.
  store = new CorporateOrdersStore(PROVIDENCE)
  store.begin()
  await expect.poll(() => store.order?.failure).toContain('try again')
  expect(store.tabs[1]!.disabled).toBe(true)
  backend.faults.heal()
  // `updatePurchase` starts the loading just once for each order, so another attempt has to call
  // `load` itself. It clears `failure` before it asks.
  await store.order!.load()
  expect([store.order!.failure, store.tabs[1]!.disabled]).toEqual(['', false])
})
