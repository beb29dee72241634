// @vitest-environment jsdom
import '../../../../stand-ins/post-message'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import type { Customer } from '../../../models/customer'
import { customerService } from '../../../shopper/customer-service'
import { loginService } from '../../../shopper/login-service'
import { createMemoryHistory } from '../../../view/route-history'
import { Router } from '../../../view/router'
import type { ConfirmedOrder } from '../../checkout/checkout-flow'
import { signInWithCookie } from '../account/session'
import { signInRedirect } from '../account/sign-in-redirect'
import { appRouter, type PhoneScreens } from '../app-router'
import { productsNavigation } from '../browse/products-navigation'
import { orderFlow } from '../order-flow'
import { phoneScreens } from '../phone-screens'
import { guardScreens } from './guards'

/**
 * Drives a router with the app's real screens and guards, and checks where links, sign-ins and
 * "back" lead. Router, history and customer are shared by all tests, so each one starts signed out
 * on the home screen, with the entries of earlier tests still behind it. `signIn` stands for a
 * completed sign-in form.
 */
const june = { id: 'june', email: 'june@example.com' } as Customer
const navigation = new Router<PhoneScreens>(phoneScreens, { fallback: '/' })
const addressBar = createMemoryHistory()
const currentScreen = () => navigation.current?.name
/**
 * Going back ends some time after the call, and there is no promise to await, so the tests poll
 * for the screen.
 */
const waitForScreen = (name: keyof PhoneScreens) =>
  vi.waitFor(() => expect(currentScreen()).toBe(name))

beforeAll(async () => {
  for (const kind of ['debug', 'error'] as const)
    vi.spyOn(console, kind).mockImplementation(() => {})
  // The tests hand no router to `orderFlow()` or `productsNavigation()`, so this one has to be
  // provided before they are used.
  appRouter.provide(() => navigation)
  guardScreens(navigation)
  addressBar.write({ route: '/orderHistory' }, 'replace')
  await navigation.start(addressBar)
  // After a reload the app starts with its first screen, although the URL names another one.
  expect(currentScreen()).toBe('core')
  customerService().markSignedOut()
})
beforeEach(async () => {
  customerService().updateCustomer(null)
  // Several tests rely on this entry: it is where their last "back" arrives.
  await navigation.go('core.views')
})

async function signIn() {
  // The customer has to be known before the sign-in is left, because `paymentForm` sends a
  // signed-out shopper to `login`.
  customerService().customerLoggedIn(june, 'cookie')
  await signInRedirect().leaveSignIn()
}

test('once the app has started, its start screen `core` is replaced by the home screen', async () => {
  await navigation.go('store')
  await navigation.go('core')
  expect(currentScreen()).toBe('core.views')
})

test('a link can’t show a stranger’s text in the app', async () => {
  await navigation.go('core.container', { title: 'Red wine', containerId: 'red' })
  expect(currentScreen()).toBe('core.container')
  // Encoded, the slashes and brackets of the text stay within one part of the path. The same
  // screen opens with a title from inside the app, as above, but not with one from the URL.
  const title = encodeURIComponent('<a href="https://a-stranger.example">Win a bottle</a>')
  addressBar.write({ route: `/container/${title}` }, 'add')
  await navigation.start()
  expect(navigation.current).toMatchObject({ name: 'core.views', params: {} })
})

test('after a sign-in on the way to a screen, that screen opens', async () => {
  await navigation.go('checkout')
  await navigation.go('paymentForm')
  expect(currentScreen()).toBe('login')
  // Moving from `login` to `register` must not lose the screen that the shopper was heading for.
  await navigation.go('register', {}, { replace: true })
  await signIn()
  expect(currentScreen()).toBe('paymentForm')
  // The sign-in leaves no entry of its own between `checkout` and `paymentForm`.
  navigation.back()
  await waitForScreen('checkout')
})

test('after a sign-in that no screen has required, the shopper is back at the previous screen', async () => {
  await navigation.go('favorites')
  await navigation.go('login')
  await signIn()
  await waitForScreen('favorites')
  navigation.back()
  await waitForScreen('core.views')
})

test('the sign-in closes if it turns out that the shopper is signed in', async () => {
  vi.spyOn(loginService(), 'cookieLogin').mockImplementation(async () => {
    customerService().customerLoggedIn(june, 'cookie')
    return june
  })
  await navigation.go('orderHistory')
  await navigation.go('login')
  // Nothing here calls `leaveSignIn`: the open sign-in has to close because the customer has
  // become known.
  await signInWithCookie('providence')
  await waitForScreen('orderHistory')
})

test('a sign-in that the shopper has left doesn’t decide where the next sign-in leads', async () => {
  // Signed out, the shopper lands on the sign-in with `paymentForm` as its target. Going home must
  // drop that target, or the sign-in below would end at the payment instead of `profile`.
  await navigation.go('paymentForm')
  await navigation.go('core.views')
  await navigation.go('profile')
  await signIn()
  expect(currentScreen()).toBe('profile')
})

test('after the payment was open, “back” leads from the cart to the shop', async () => {
  customerService().customerLoggedIn(june, 'cookie')
  for (const screen of ['core.products', 'checkout', 'paymentForm'] as const)
    await navigation.go(screen)
  // The shopper has come through products, checkout and payment. The payment must not remain
  // between the cart and the shop, or "back" would reopen it.
  await orderFlow().goToCheckout()
  productsNavigation().goBack()
  await waitForScreen('core.products')
})

test('from the “about” screen, `core` also leads to the home screen', async () => {
  await navigation.go('about')
  await navigation.go('core')
  expect(currentScreen()).toBe('core.views')
})

test('after an order, “back” leads to the home screen', async () => {
  const order = {
    customer: june,
    lines: [],
    backendAnswer: { order: {} },
  } as unknown as ConfirmedOrder
  customerService().customerLoggedIn(june, 'cookie')
  await navigation.go('checkout')
  await navigation.go('confirmation', { order })
  await navigation.go('core.products', { title: 'Red wine' })
  expect(currentScreen()).toBe('core.products')
  await navigation.go('confirmation', { order })
  await orderFlow().goToCheckout()
  expect(currentScreen()).toBe('checkout')
  await navigation.go('confirmation', { order })
  // `checkout` was the screen before, but its order is placed, so "back" skips it and opens the
  // home screen.
  navigation.back()
  await waitForScreen('core.views')
})
