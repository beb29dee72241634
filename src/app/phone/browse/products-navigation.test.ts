// @vitest-environment jsdom
import '../../../../stand-ins/own-messages'
import { beforeEach, expect, test } from 'vitest'
import { createMemoryHistory } from '../../../view/route-history'
import { Router } from '../../../view/router'
import { phoneScreens } from '../phone-screens'
import { appNavigation, type PhoneStates } from '../phone-states'
import { productsNavigation } from './products-navigation'

appNavigation.provide(() => new Router<PhoneStates>(phoneScreens))
beforeEach(async () => void (await appNavigation().start(createMemoryHistory())))

test('“back” skips screens to which the shopper doesn’t want to return', async () => {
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
    await appNavigation().go('core.views')
    for (const screen of visited) await appNavigation().go(screen as 'chat')
    productsNavigation().goBack()
    await expect.poll(() => appNavigation().current?.name).toBe(back)
  }
})

test('a repeated search adds no history entry', async () => {
  await appNavigation().go('core.views')
  await productsNavigation().openSearch('', 'barolo')
  const { current, entries } = appNavigation()
  expect(current?.params).toMatchObject({ title: 'Search', queryParams: { text: 'barolo' } })
  const entryCount = entries.length
  await productsNavigation().openSearch('', 'barolo')
  expect(appNavigation().current).not.toBe(current)
  expect(entries).toHaveLength(entryCount)
})
