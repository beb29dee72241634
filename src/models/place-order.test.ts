import { afterEach, beforeEach, expect, test } from 'vitest'
import type { Backend } from '../../stand-ins/backend/backend'
import { PROVIDENCE } from '../../stand-ins/backend/shop/stores'
import { openBackend } from '../../stand-ins/open-backend'
import { ADA } from '../../stand-ins/shoppers'
import type { OrderRecord } from '../client/records/order'
import { Customer } from './customer'
import { placeOrder } from './place-order'

let backend: Backend
let place: () => ReturnType<typeof placeOrder>
beforeEach(async () => {
  backend = await openBackend()
  const ada = await Customer.createUser(ADA, PROVIDENCE)
  const shopper = {
    id: ada.id!,
    phone_number: ada.phone_number!,
    payment_method: { nonce: 'visa-4242-12-2031' },
  }
  const bottle = {
    product_id: 'vellorotta-barbera',
    option_id: 'vellorotta-barbera-750ml-pvd',
    merchant_id: PROVIDENCE,
    price: 18.99,
    quantity: 2,
    product_modifiers: [],
  }
  const order: OrderRecord = { offer_type: 'pick_up', products: [{ product: bottle }] }
  place = () => placeOrder(shopper.id, shopper, order)
})
afterEach(() => backend.close())

const placed = () => backend.shop.customers.flatMap(({ orders }) => [...orders.values()].flat())

test('two taps are one order, a later one is another', async () => {
  const [one, two] = await Promise.all([place(), place()])
  // `toBe` compares identity: the second tap gets the first one's answer object, not an equal one.
  expect(two).toBe(one)
  expect(placed()).toHaveLength(1)
  expect(await place()).toMatchObject({ result: 0 })
  expect(placed()).toHaveLength(2)
})

test('an order whose answer got lost is not placed again unless the shopper insists', async () => {
  backend.faults.break('placeOrder', 'dropped')
  await expect(place()).rejects.toMatchObject({ status: 0 })
  // The history lookup throws before the unanswered order is forgotten, so the next tap looks
  // again instead of sending.
  backend.faults.break('getOrderHistory', 503)
  await expect(place()).rejects.toMatchObject({ status: 503 })
  backend.faults.heal()
  expect(await place()).toMatchObject({
    result: 8,
    description: expect.stringContaining('already has your last order'),
  })
  expect(placed()).toHaveLength(1)
  // The refusal cleared the memory, so this tap sends without a lookup.
  expect(await place()).toMatchObject({ result: 0 })
})

test('an order that never arrived is placed by the next tap', async () => {
  backend.faults.break('placeOrder', 503)
  await expect(place()).rejects.toMatchObject({ status: 503 })
  backend.faults.heal()
  expect(await place()).toMatchObject({ result: 0 })
  expect(placed()).toHaveLength(1)
})
