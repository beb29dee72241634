// @vitest-environment jsdom
import '../../../../stand-ins/own-messages'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import type { Customer } from '../../../models/customer'
import { customerService } from '../../../shopper/customer-service'
import { loginService } from '../../../shopper/login-service'
import { memoryAddress } from '../../../view/route-address'
import { States } from '../../../view/states'
import type { ConfirmedOrder } from '../../checkout/checkout-shell'
import { findSignedInShopper } from '../account/follow-session'
import { signInRedirect } from '../account/sign-in-redirect'
import { productsNavigation } from '../browse/products-navigation'
import { orderShell } from '../order-shell'
import { phoneScreens } from '../phone-screens'
import { type PhoneStates, phoneStates } from '../phone-states'
import { guardScreens } from './guards'

const june = { id: 'june', email: 'june@example.com' } as Customer
const states = new States<PhoneStates>(phoneScreens, { fallback: '/' })
const address = memoryAddress()
const here = () => states.current?.name
const isAt = (name: keyof PhoneStates) => vi.waitFor(() => expect(here()).toBe(name))

beforeAll(async () => {
  for (const kind of ['debug', 'error'] as const)
    vi.spyOn(console, kind).mockImplementation(() => {})
  phoneStates.provide(() => states)
  guardScreens(states)
  address.write({ route: '/orderHistory' }, false)
  await states.start(address)
  // What lay behind a screen is gone after a reload.
  expect(here()).toBe('core')
  customerService().markSignedOut()
})
beforeEach(async () => {
  customerService().updateCustomer(null)
  await states.go('core.views')
})

async function signIn() {
  customerService().customerLoggedIn(june, 'cookie')
  await signInRedirect().leaveSignIn()
}

test('what names no screen leads home', async () => {
  await states.go('store')
  await states.go('core')
  expect(here()).toBe('core.views')
})

test('no screen shows the words of whoever has written its address', async () => {
  await states.go('core.container', { title: 'Red wine', containerId: 'red' })
  expect(here()).toBe('core.container')
  const words = encodeURIComponent('<a href="https://a-stranger.example">Win a bottle</a>')
  address.write({ route: `/container/${words}` }, true)
  await states.start()
  expect(states.current).toMatchObject({ name: 'core.views', params: {} })
})

test('whoever is asked to sign in goes on to where she was going', async () => {
  await states.go('checkout')
  await states.go('paymentForm')
  expect(here()).toBe('login')
  await states.go('register', {}, { replace: true })
  await signIn()
  expect(here()).toBe('paymentForm')
  states.back()
  await isAt('checkout')
})

test('whoever signs in by herself comes back to where she was, and finds no form on her way back', async () => {
  await states.go('favorites')
  await states.go('login')
  await signIn()
  await isAt('favorites')
  states.back()
  await isAt('core.views')
})

test('whoever is recognised while she is asked to sign in goes on, too', async () => {
  vi.spyOn(loginService(), 'cookieLogin').mockImplementation(async () => {
    customerService().customerLoggedIn(june, 'cookie')
    return june
  })
  await states.go('orderHistory')
  await states.go('login')
  await findSignedInShopper('providence')
  await isAt('orderHistory')
})

test('who has turned away from a sign-in is not led there by the next one', async () => {
  await states.go('paymentForm')
  await states.go('core.views')
  await states.go('profile')
  await signIn()
  expect(here()).toBe('profile')
})

test('whoever is led from the payment back to the cart goes on back to the shop', async () => {
  customerService().customerLoggedIn(june, 'cookie')
  for (const screen of ['core.products', 'checkout', 'paymentForm'] as const)
    await states.go(screen)
  await orderShell().goToCheckout()
  productsNavigation().goBack()
  await isAt('core.products')
})

test('an address that is no screen’s leads home, and not to where the app waits for its start', async () => {
  await states.go('about')
  await states.go('core')
  expect(here()).toBe('core.views')
})

test('from a placed order every tap leads where it points, and only the way back leads home', async () => {
  const order = { customer: june, lines: [], answer: { order: {} } } as unknown as ConfirmedOrder
  customerService().customerLoggedIn(june, 'cookie')
  await states.go('checkout')
  await states.go('confirmation', { order })
  await states.go('core.products', { title: 'Red wine' })
  expect(here()).toBe('core.products')
  await states.go('confirmation', { order })
  await orderShell().goToCheckout()
  expect(here()).toBe('checkout')
  await states.go('confirmation', { order })
  states.back()
  await isAt('core.views')
})
