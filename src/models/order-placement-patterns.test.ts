import { afterAll, expect, test, vi } from 'vitest'
import { FakeClock } from '../../stand-ins/fake-clock'
import { SeededRandom } from '../../stand-ins/seeded-random'
import { succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { OrderRecord } from '../client/records/order'
import { OrderPlacement } from './order-placement'

const SHOPPER_COUNT = 1000
/** After this time every backend call has its answer, or has timed out. */
const ALL_ANSWERED_AFTER_MS = 130_000

type Answer = Awaited<ReturnType<OrderPlacement['place']>>

const clock = new FakeClock()
// Tabs use `navigator.locks` so that only one of them orders. A browser frees the locks of a page that is
// loaded again, but Node would keep them. So these tests run without locks.
vi.stubGlobal('navigator', undefined)
// A busy machine needs more than the usual time.
vi.setConfig({ testTimeout: 30_000 })
afterAll(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

interface StoredOrder {
  id: string
  bottles: number
  /** Whether the shopper sent it with the button "Order again", although the last order had no answer. */
  isOrderedAgain: boolean
  listedAt: number
}

/**
 * A store with a bad connection: requests and answers get lost or late, and the history lists orders
 * late.
 */
class Store {
  /** The orders that the store has taken, the newest first. */
  readonly orders: StoredOrder[] = []
  isReliable = false
  /** Whether the next order comes from the button "Order again". */
  isOrderingAgain = false

  constructor(private readonly chance: SeededRandom) {}

  async answer(data: { order?: OrderRecord; limit?: number }): Promise<unknown> {
    await new Promise(resolve => setTimeout(resolve, this.chance.decimalBelow(800)))
    return data.order ? this.take(data.order) : this.list(data.limit)
  }

  take({ products }: OrderRecord): unknown {
    const { chance, isReliable } = this
    const fates = ['taken', 'taken', 'refused', 'lost', 'answer lost', 'silence', 'late'] as const
    const fate = isReliable ? 'taken' : chance.pick(...fates)
    if (fate === 'refused') return { result: 20, description: 'The card was declined.' }
    if (fate === 'lost') throw { status: 503, statusText: 'Service Unavailable' }
    const lag = isReliable
      ? 0
      : chance.pick(0, chance.decimalBelow(fate === 'late' ? 60_000 : 8_000))
    const id = Math.floor(chance.decimalBelow(2 ** 32)).toString(16)
    const bottles = products[0]!.product.quantity
    this.orders.unshift({
      id,
      bottles,
      isOrderedAgain: this.isOrderingAgain,
      listedAt: clock.now + lag,
    })
    if (fate === 'taken') return { result: 0, data: { order: { id } } }
    if (fate === 'silence') return new Promise(() => {})
    throw { status: 0, statusText: 'error' }
  }

  list(limit?: number): unknown {
    const fate = this.isReliable
      ? 'listed'
      : this.chance.pick('listed', 'listed', 'listed', 'refused', 'silence')
    if (fate === 'refused') return { result: 1, description: 'Not now.' }
    if (fate === 'silence') return new Promise(() => {})
    const listed = this.orders.filter(({ listedAt }) => listedAt <= clock.now).slice(0, limit)
    const data = listed.map(({ id, bottles }) => ({
      id,
      single_product_orders: [{ product: { id: 'barbera' }, quantity: bottles }],
    }))
    return { result: 0, data }
  }
}

/**
 * Simulates a shopper who taps and reloads until an order is placed, while requests get lost. Returns what went
 * wrong.
 */
async function simulateShopper(seed: number): Promise<string[]> {
  const chance = new SeededRandom(seed)
  const store = new Store(chance)
  orvix()._performAjaxCall = ({ data }) => store.answer(data as object)
  let clockError = chance.pick(0, 600_000, -86_400_000)
  vi.spyOn(Date, 'now').mockImplementation(() => clock.now + clockError)

  const wrong: string[] = []
  const toldIds = new Set<string>()
  const answers = new Map<string, Answer>()
  const checkAnswer = (answer?: Answer, wanted?: number) => {
    const id = answer?.data?.order.id
    const number = id ?? answer?.description?.match(/number (\w+)/)?.[1]
    if (!number) return
    const order = store.orders.find(order => order.id.startsWith(number))
    if (!order) return void wrong.push('told of an order that is not there')
    if (id && wanted && wanted !== order.bottles) wrong.push('told of another order')
    if (id && (answers.get(id) ?? answer) !== answer) wrong.push('told of one order as two')
    if (id) answers.set(id, answer!)
    toldIds.add(order.id)
  }

  const shopper = { id: `${seed}`, phone_number: '4015550100', payment_method: { token: 'visa' } }
  let placement = new OrderPlacement()
  let quantity = 1
  const state = () => placement.getOrderingState(shopper.id, 'store')
  const tap = async (button: 'place' | 'orderAgain' = 'place') => {
    const wanted = quantity
    if (state() !== 'under way') store.isOrderingAgain = button === 'orderAgain'
    const option = { option_id: 'barbera-750ml', merchant_id: 'store', price: 9 }
    const product = { product_id: 'barbera', ...option, quantity, product_modifiers: [] }
    const order: OrderRecord = { offer_type: 'pick_up', products: [{ product }] }
    const answer = await placement[button](shopper.id, shopper, order)
    checkAnswer(answer, wanted)
    return succeeded(answer)
  }
  const actions: (() => unknown)[] = [
    () => tap(),
    () => tap(),
    () => [tap(), tap()],
    () => state() === 'unanswered' && tap('orderAgain'),
    () => quantity++,
    () => {
      clockError += 300_000
    },
    () => {
      clock.dropTimers()
      placement = new OrderPlacement()
      placement.findOrderOfClosedPage(shopper.id, 'store').then(answer => checkAnswer(answer))
    },
  ]
  for (let step = 0; step < 8; step++) {
    chance.pick(...actions)()
    await clock.advance(chance.pick(0, 1_500, 1_500, 10_000, ALL_ANSWERED_AFTER_MS))
  }

  await clock.advance(ALL_ANSWERED_AFTER_MS)
  store.isReliable = true
  let isDone = false
  for (const button of ['place', 'place', 'orderAgain'] as const) {
    if (isDone) break
    tap(button).then(done => {
      isDone = done
    })
    await clock.advance(ALL_ANSWERED_AFTER_MS)
  }
  if (!isDone) wrong.push('no way to an order')
  const unknownToShopper = store.orders.filter(({ id }) => !toldIds.has(id))
  if (
    unknownToShopper.length > store.orders.filter(({ isOrderedAgain }) => isOrderedAgain).length
  ) {
    wrong.push('an order that nobody asked for')
  }
  return wrong
}

test('with lost requests and reloads, no order is placed twice, and the next one is possible', async () => {
  const wrong: Record<string, string[]> = {}
  for (let seed = 1; seed <= SHOPPER_COUNT; seed++) {
    const found = await simulateShopper(seed)
    if (found.length) wrong[`shopper ${seed}`] = found
  }
  expect(wrong).toEqual({})
})
