/*
 * Checks that a slow answer for a store which the shopper has already left can't replace the home
 * content of the store shown now.
 */
import { expect, test, vi } from 'vitest'
import { orvix } from '../../client/orvix'
import { merchantsService } from '../../models/merchants-service'
import { currentStore } from './current-store'

test('home content that arrives late does not show in the next store', async () => {
  // Keeps the resolver of each pending request, so that the test can answer "hill" before
  // "harbour".
  const answers = new Map<string, (answer: object) => void>()
  vi.spyOn(merchantsService(), 'getMerchant').mockImplementation(async id => ({
    id: id!,
    name: id,
  }))
  vi.spyOn(orvix().merchants, 'getAppContainer').mockImplementation(
    id => new Promise(resolve => answers.set(id, resolve as never)) as never,
  )
  const store = currentStore()
  await Promise.all([store.changeTo('harbour'), store.changeTo('hill')])
  expect(store.merchant.name).toBe('hill')
  answers.get('hill')!({ result: 7, description: 'Closed for today' })
  await vi.waitFor(() => expect(store.homeContent).toMatchObject({ status: 'failed' }))
  answers.get('harbour')!({ result: 0, data: { type: 'vertical_list' } })
  // A dropped answer changes nothing to wait for, so one turn of the timers lets its promise
  // callbacks run first.
  await new Promise(resolve => setTimeout(resolve))
  expect(store.homeContent).toMatchObject({
    status: 'failed',
    failure: { description: 'Closed for today' },
  })
})
