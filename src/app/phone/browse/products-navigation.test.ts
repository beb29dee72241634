// @vitest-environment jsdom
import '../../../../stand-ins/own-messages'
import { beforeEach, expect, test } from 'vitest'
import { memoryAddress } from '../../../view/route-address'
import { States } from '../../../view/states'
import { phoneScreens } from '../phone-screens'
import { type PhoneStates, phoneStates } from '../phone-states'
import { productsNavigation } from './products-navigation'

phoneStates.provide(() => new States<PhoneStates>(phoneScreens))
beforeEach(async () => void (await phoneStates().start(memoryAddress())))

test('“back” leads one step back in the shop, and from other screens to the shop', async () => {
  const cases: [visited: (keyof PhoneStates)[], back: keyof PhoneStates][] = [
    [['core.container', 'core.products'], 'core.container'],
    [['core.products', 'store', 'orderHistory'], 'core.products'],
    [['core.products', 'login', 'favorites'], 'core.products'],
    [['recipes', 'singleRecipe'], 'recipes'],
    [['about', 'privacyPolicy'], 'about'],
    [['checkout', 'login'], 'checkout'],
    [['multistore.main', 'multistore.location'], 'multistore.main'],
    [['core.products', 'login', 'core.container'], 'core.products'],
  ]
  for (const [visited, back] of cases) {
    await phoneStates().go('core.views')
    for (const screen of visited) await phoneStates().go(screen as 'chat')
    productsNavigation().goBack()
    await expect.poll(() => phoneStates().current?.name).toBe(back)
  }
})

test('the same search again loads a new list, and adds no step to the history', async () => {
  await phoneStates().go('core.views')
  await productsNavigation().openSearch('', 'barolo')
  const { current, visits } = phoneStates()
  expect(current?.params).toMatchObject({ title: 'Search', queryParams: { text: 'barolo' } })
  const steps = visits.length
  await productsNavigation().openSearch('', 'barolo')
  expect(phoneStates().current).not.toBe(current)
  expect(visits).toHaveLength(steps)
})
