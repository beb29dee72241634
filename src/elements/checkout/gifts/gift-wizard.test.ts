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
import { GiftWizard, getGiftWizard } from './gift-wizard'

const shownMessages = vi.fn()
pellmoraWidget.__currentWidgetName = 'CorporateOrders'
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
let wizard: GiftWizard
beforeEach(async () => {
  shownMessages.mockReset()
  backend = await openBackend()
  ada = await Customer.createUser(ADA, PROVIDENCE)
  await changeCustomer(ada)
  inBackground(call('Cart_cartContentChanged', { products: [GIFT] }))
  wizard = new GiftWizard(PROVIDENCE)
  await expect.poll(() => wizard.cart.hasProducts).toBe(true)
  wizard.load()
  await expect.poll(() => wizard.order?.savedOrder).toBeDefined()
})
afterEach(() => backend.close())

async function changeCustomer(customer: Customer | null) {
  inBackground(call('Customer_CustomerChanged', JSON.parse(JSON.stringify(customer))))
  await expect.poll(() => customerStore().getCustomer()?.id ?? null).toBe(customer?.id ?? null)
}

function upload(...names: string[]) {
  const rows = names.map(name => `${name},${name}@mail.example,,"1 Elm St, Providence, RI 02903",`)
  const text = ['Name,Email,Phone,Address,Gift Note', ...rows].join('\n')
  return wizard.upload({
    name: 'us.csv',
    arrayBuffer: async () => new TextEncoder().encode(text).buffer,
  })
}

const companyOrder = () => backend.shop.customers[0]!.companyOrders[0]!
const savedRecipients = () =>
  companyOrder().order.recipients!.map(({ name, address }) => [name, address?.city])
const recipientDrafts = () => wizard.order!.drafts

test('no change is lost, and the payment waits until the backend has saved all changes', async () => {
  await wizard.goForward()
  await upload('Ines', 'Tobias', 'Mara')
  expect([wizard.step, recipientDrafts().length]).toEqual(['edit_details', 3])
  recipientDrafts()[0]!.setText('city', 'Newport')
  recipientDrafts()[1]!.setText('city', 'Bristol')
  recipientDrafts()[2]!.setText('name', '')
  await wizard.order!.save(recipientDrafts()[0]!)
  expect(savedRecipients().map(([, city]) => city)).toEqual(['Newport', 'Providence', 'Providence'])

  await wizard.goBack()
  await wizard.openStep('payment')
  expect([wizard.step, recipientDrafts()[2]!.refusal]).toEqual([
    'edit_details',
    'Who gets this gift?',
  ])
  recipientDrafts()[2]!.setText('name', 'Noor')
  await wizard.goForward()
  expect(wizard.step).toBe('payment')
  expect(savedRecipients()).toEqual([
    ['Ines', 'Newport'],
    ['Tobias', 'Bristol'],
    ['Noor', 'Providence'],
  ])
  const [first] = backend.requests.filter(({ operation }) => operation?.endsWith('updateRecipient'))
  const { name, address } = first!.parameters
  // An address is always sent as a whole.
  expect([name, Object(address).street_address]).toEqual([undefined, '1 Elm St'])

  wizard.loadOrUpdatePrice()
  await expect.poll(() => wizard.canPlace).toBe(true)
  backend.faults.break('corporateOrders.get', 503)
  wizard.placeOrder()
  await expect.poll(() => wizard.order?.placingProblem).toContain('try again')
  await expect.poll(() => wizard.canPlace).toBe(true)
  backend.faults.heal()
  wizard.placeOrder()
  wizard.placeOrder()
  expect([wizard.order?.placedOrder, wizard.order?.isLocked]).toEqual([undefined, true])
  await expect.poll(() => wizard.order?.placedOrder).toBeDefined()
  expect(companyOrder()).toMatchObject({ gifts: ['1 delorvaux-brut'], total: 134.97 })
  await wizard.goBack()
  await wizard.goForward()
  expect([wizard.order?.placedOrder?.id, wizard.canPlace]).toEqual([companyOrder().order.id, false])
  expect(wizard.tabs.map(({ subtitle, isDone }) => [subtitle, isDone])).toEqual([
    ['1 Product', true],
    ['3 Recipients', true],
    ['', true],
    ['', true],
  ])

  // After an order, a new list of recipients belongs to the next order.
  await upload('Ada')
  expect([wizard.order?.placedOrder, wizard.order?.isLocked, recipientDrafts().length]).toEqual([
    undefined,
    false,
    1,
  ])
  expect(backend.shop.customers[0]!.companyOrders).toHaveLength(2)
})

test('a text that the shopper changes back while it is being saved is saved again before the payment', async () => {
  await upload('Ines')
  const [draft] = recipientDrafts()
  draft!.setText('city', 'Newport')
  const held = backend.faults.hold('corporateOrders.updateRecipient')
  const saving = wizard.order!.save(draft!)
  await held.waitForRequests()
  draft!.setText('city', 'Providence')
  const opening = wizard.openStep('payment')
  held.releaseAll()
  await Promise.all([saving, opening])
  expect([wizard.step, savedRecipients()]).toEqual(['payment', [['Ines', 'Providence']]])
})

test('an empty list or a refused one does not replace the last one', async () => {
  await wizard.goForward()
  await upload('Ines')
  await wizard.goBack()
  await upload()
  backend.faults.refuse('corporateOrders.uploadRecipients', { result: 6, description: 'Too long.' })
  await upload('Tobias')
  expect([wizard.step, savedRecipients()[0]![0]]).toEqual(['add_recipients', 'Ines'])
  await expect
    .poll(() => shownMessages.mock.calls.map(([{ type, message }]) => `${type}: ${message}`))
    .toEqual(['Error: This list has no recipients below its first line.', 'Error: Too long.'])
  backend.faults.heal()
  backend.faults.break('corporateOrders.uploadRecipients', 'dropped')
  await upload('Tobias')
  expect([wizard.step, recipientDrafts().length, shownMessages.mock.calls.length]).toEqual([
    'edit_details',
    1,
    2,
  ])
})

test('a list from another window replaces this one, and a message says that a change is lost', async () => {
  await upload('Ines', 'Tobias')
  const before = companyOrder().order.recipients!
  companyOrder().order.recipients = [before[0]!, { id: 'noor', name: 'Noor' }]
  recipientDrafts()[0]!.setText('city', 'Newport')
  recipientDrafts()[1]!.setText('city', 'Newport')
  expect(await wizard.order!.save(recipientDrafts()[1]!)).toBe(false)
  expect(recipientDrafts().map(({ values }) => [values.name, values.city])).toEqual([
    ['Ines', 'Newport'],
    ['Noor', ''],
  ])
  await expect.poll(() => shownMessages.mock.calls.length).toBe(1)
  await wizard.order!.saveAll()
  expect(savedRecipients()).toEqual([
    ['Ines', 'Newport'],
    ['Noor', undefined],
  ])
})

test('a shopper’s recipients are gone after the sign-out, also those of a pending upload', async () => {
  await upload('Ines')
  await wizard.openStep('edit_details')
  const held = backend.faults.hold('corporateOrders.uploadRecipients')
  const late = upload('Tobias')
  await held.waitForRequests()
  await changeCustomer(null)
  expect([wizard.step, wizard.order, wizard.tabs[1]!.subtitle]).toEqual([
    'choose_gift',
    undefined,
    '',
  ])
  held.releaseAll()
  await late
  await changeCustomer(await Customer.createUser({ ...ADA, email: 'ben@example.com' }, PROVIDENCE))
  wizard.loadOrUpdatePrice()
  await expect.poll(() => wizard.order?.savedOrder).toBeDefined()
  expect([recipientDrafts().length, wizard.step, shownMessages.mock.calls.length]).toEqual([
    0,
    'choose_gift',
    0,
  ])
})

test('an element that is created again keeps what was typed, until the order is placed', async () => {
  wizard = getGiftWizard(PROVIDENCE)
  wizard.load()
  await expect.poll(() => wizard.order?.savedOrder).toBeDefined()
  await upload('Ines')
  recipientDrafts()[0]!.setText('city', 'Newport')
  expect(getGiftWizard(PROVIDENCE)).toBe(wizard)
  await wizard.openStep('payment')
  wizard.loadOrUpdatePrice()
  await expect.poll(() => wizard.canPlace).toBe(true)
  await wizard.order!.place()
  expect(wizard.order?.placedOrder).toBeDefined()
  expect(getGiftWizard(PROVIDENCE)).not.toBe(wizard)
})

test('an order that did not load can be loaded again', async () => {
  backend.faults.break('corporateOrders.getCurrentOrder', 503)
  wizard = new GiftWizard(PROVIDENCE)
  wizard.load()
  await expect.poll(() => wizard.order?.loadError).toContain('try again')
  expect(wizard.tabs[1]!.disabled).toBe(true)
  backend.faults.heal()
  await wizard.order!.load()
  expect([wizard.order!.loadError, wizard.tabs[1]!.disabled]).toEqual(['', false])
})
