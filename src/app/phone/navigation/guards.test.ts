// @vitest-environment jsdom
import '../../../../stand-ins/own-messages'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import type { Customer } from '../../../models/customer'
import { customerService } from '../../../shopper/customer-service'
import { loginService } from '../../../shopper/login-service'
import { createMemoryHistory } from '../../../view/route-history'
import { Router } from '../../../view/router'
import type { ConfirmedOrder } from '../../checkout/checkout-flow'
import { signInWithCookie } from '../account/session'
import { signInRedirect } from '../account/sign-in-redirect'
import { productsNavigation } from '../browse/products-navigation'
import { orderFlow } from '../order-flow'
import { phoneScreens } from '../phone-screens'
import { appNavigation, type PhoneStates } from '../phone-states'
import { guardScreens } from './guards'

const june = { id: 'june', email: 'june@example.com' } as Customer
const states = new Router<PhoneStates>(phoneScreens, { fallback: '/' })
const addressBar = createMemoryHistory()
const currentScreen = () => states.current?.name
const waitForScreen = (name: keyof PhoneStates) =>
  vi.waitFor(() => expect(currentScreen()).toBe(name))

beforeAll(async () => {
  for (const kind of ['debug', 'error'] as const)
    vi.spyOn(console, kind).mockImplementation(() => {})
  appNavigation.provide(() => states)
  guardScreens(states)
  addressBar.write({ route: '/orderHistory' }, false)
  await states.start(addressBar)
  // After a reload the app starts with its first screen, although the URL names another one.
  expect(currentScreen()).toBe('core')
  customerService().markSignedOut()
})
beforeEach(async () => {
  customerService().updateCustomer(null)
  await states.go('core.views')
})

async function signIn() {
  customerService().customerLoggedIn(june, 'cookie')
  await signInRedirect().goToTarget()
}

test('after the start, `core` opens the home screen', async () => {
  await states.go('store')
  await states.go('core')
  expect(currentScreen()).toBe('core.views')
})

test('a link to the app can’t show its own text as a title', async () => {
  await states.go('core.container', { title: 'Red wine', containerId: 'red' })
  expect(currentScreen()).toBe('core.container')
  const title = encodeURIComponent('<a href="https://a-stranger.example">Win a bottle</a>')
  addressBar.write({ route: `/container/${title}` }, true)
  await states.start()
  expect(states.current).toMatchObject({ name: 'core.views', params: {} })
})

test('after a sign-in on the way to a screen, that screen opens', async () => {
  await states.go('checkout')
  await states.go('paymentForm')
  expect(currentScreen()).toBe('login')
  await states.go('register', {}, { replace: true })
  await signIn()
  expect(currentScreen()).toBe('paymentForm')
  states.back()
  await waitForScreen('checkout')
})

test('after a sign-in that no screen asked for, the shopper is back at the screen before', async () => {
  await states.go('favorites')
  await states.go('login')
  await signIn()
  await waitForScreen('favorites')
  states.back()
  await waitForScreen('core.views')
})

test('the sign-in closes if it turns out that the shopper is signed in', async () => {
  vi.spyOn(loginService(), 'cookieLogin').mockImplementation(async () => {
    customerService().customerLoggedIn(june, 'cookie')
    return june
  })
  await states.go('orderHistory')
  await states.go('login')
  await signInWithCookie('providence')
  await waitForScreen('orderHistory')
})

test('after a sign-in that the shopper has left, the next sign-in leads to its own screen', async () => {
  await states.go('paymentForm')
  await states.go('core.views')
  await states.go('profile')
  await signIn()
  expect(currentScreen()).toBe('profile')
})

test('“back” leads from the cart to the shop, also after the payment was open', async () => {
  customerService().customerLoggedIn(june, 'cookie')
  for (const screen of ['core.products', 'checkout', 'paymentForm'] as const)
    await states.go(screen)
  await orderFlow().goToCheckout()
  productsNavigation().goBack()
  await waitForScreen('core.products')
})

test('after the start, `core` opens the home screen also from a screen outside the shop', async () => {
  await states.go('about')
  await states.go('core')
  expect(currentScreen()).toBe('core.views')
})

test('after an order “back” leads home, and every other link to its own screen', async () => {
  const order = { customer: june, lines: [], answer: { order: {} } } as unknown as ConfirmedOrder
  customerService().customerLoggedIn(june, 'cookie')
  await states.go('checkout')
  await states.go('confirmation', { order })
  await states.go('core.products', { title: 'Red wine' })
  expect(currentScreen()).toBe('core.products')
  await states.go('confirmation', { order })
  await orderFlow().goToCheckout()
  expect(currentScreen()).toBe('checkout')
  await states.go('confirmation', { order })
  states.back()
  await waitForScreen('core.views')
})
