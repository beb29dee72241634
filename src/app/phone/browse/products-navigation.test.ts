// @vitest-environment jsdom
import '../../../../stand-ins/post-message'
import { beforeEach, expect, test } from 'vitest'
import { createMemoryHistory } from '../../../view/route-history'
import { Router } from '../../../view/router'
import { appRouter, type PhoneScreens } from '../app-router'
import { phoneScreens } from '../phone-screens'
import { productsNavigation } from './products-navigation'

appRouter.provide(() => new Router<PhoneScreens>(phoneScreens))
// `void` drops the result of `start`, because Vitest would run a function returned from
// `beforeEach` as a cleanup.
beforeEach(async () => void (await appRouter().start(createMemoryHistory())))

test('“back” skips screens to which the shopper doesn’t want to return', async () => {
  // In the last case, `goBack` starts at "core.container", skips "login" and goes two entries back
  // to "core.products". From "orderHistory" it also goes two back, because "store" is outside the
  // shop. From "login", the previous screen is enough, so "checkout" is allowed although the
  // shop's pattern doesn't match it.
  const cases: [visited: (keyof PhoneScreens)[], back: keyof PhoneScreens][] = [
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
    await appRouter().go('core.views')
    // The cast is only for the types: all parameters of "chat" are optional, so `go` accepts the
    // call without any.
    for (const screen of visited) await appRouter().go(screen as 'chat')
    productsNavigation().goBack()
    // `goBack` returns nothing to wait for, so the check polls.
    await expect.poll(() => appRouter().current?.name).toBe(back)
  }
})

test('a repeated search adds no history entry', async () => {
  await appRouter().go('core.views')
  await productsNavigation().openSearch('', 'barolo')
  const { current, historyEntries } = appRouter()
  expect(current?.params).toMatchObject({ title: 'Search', queryParams: { text: 'barolo' } })
  const entryCount = historyEntries.length
  await productsNavigation().openSearch('', 'barolo')
  // `openProducts` passes `reload: true`, so the repeated search gets a new entry object in place
  // of the old one, and the history doesn't grow.
  expect(appRouter().current).not.toBe(current)
  expect(historyEntries).toHaveLength(entryCount)
})
