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

test('back leads from shelf to shelf, and from what is beside the shop into it', async () => {
  const ways: [way: (keyof PhoneStates)[], back: keyof PhoneStates][] = [
    [['core.container', 'core.products'], 'core.container'],
    [['core.products', 'store', 'orderHistory'], 'core.products'],
    [['core.products', 'login', 'favorites'], 'core.products'],
    [['recipes', 'singleRecipe'], 'recipes'],
    [['about', 'privacyPolicy'], 'about'],
    [['checkout', 'login'], 'checkout'],
    [['multistore.main', 'multistore.location'], 'multistore.main'],
    [['core.products', 'login', 'core.container'], 'core.products'],
  ]
  for (const [way, back] of ways) {
    await phoneStates().go('core.views')
    for (const screen of way) await phoneStates().go(screen as 'chat')
    productsNavigation().goBack()
    await expect.poll(() => phoneStates().current?.name).toBe(back)
  }
})

test('the same search again is a new look at the shelf, and no step to go back', async () => {
  await phoneStates().go('core.views')
  await productsNavigation().openSearch('', 'barolo')
  const { current, visits } = phoneStates()
  expect(current?.params).toMatchObject({ title: 'Search', queryParams: { text: 'barolo' } })
  const steps = visits.length
  await productsNavigation().openSearch('', 'barolo')
  expect(phoneStates().current).not.toBe(current)
  expect(visits).toHaveLength(steps)
})
