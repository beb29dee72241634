// @vitest-environment jsdom
import '../../stand-ins/own-messages'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { call } from '../bridge/remote-function'
import { messages } from '../common/message-service'
import { modals } from '../common/modal-service'
import { cartStore } from '../models/cart-store'
import { merchants } from '../models/merchants-service'
import { openPopup } from '../pieces/popup'
import { showAddresses } from '../shopper/checkout/address-and-card-lists'
import { mount } from '../view/refresh'
import { CartController } from './cart-controller'
import type { ConfirmedOrder } from './checkout/checkout-shell'

afterEach(() => void vi.restoreAllMocks())

test('whoever signs in on her way to pay sees what was in her account’s cart before she pays for it', async () => {
  const page = new CartController('Cart')
  page.start()
  await page.states.start()
  onTestFinished(mount(() => page.view(), document.body))
  const screen = () => page.states.current?.name
  const { shell } = page
  const putIn = (option_id: string) => {
    const option = { option_id, merchant_id: 'store', price: 20 }
    return shell.owner.add({ product: { id: option_id, option }, quantity: 1 })
  }
  await putIn('chablis')
  await call('Cart_customerChanged', { id: 'june' } as never)
  shell.toPaymentForm()
  await expect.poll(() => document.getElementById('payment-form')).toBeTruthy()
  await putIn('barolo')
  await expect.poll(screen).toBe('checkout')
  await expect.poll(() => document.body.textContent).toContain('more in your cart')
  shell.toPaymentForm()
  await expect.poll(() => document.getElementById('payment-form')).toBeTruthy()
  expect(screen()).toBe('paymentForm')
})

test('an order shows to whoever has placed it, and not to who has signed in since', async () => {
  const page = new CartController('Cart')
  page.start()
  await page.states.start()
  const answer = { order: { id: 'one' }, user: { delivery_address: { full_address: 'Her door' } } }
  const order = { customer: { id: 'june' }, answer, lines: [] } as unknown as ConfirmedOrder
  const screen = () => page.states.current?.name
  await expect.poll(screen).toBe('checkout')

  await call('Cart_customerChanged', { id: 'june' } as never)
  page.shell.showConfirmation(order)
  await expect.poll(screen).toBe('confirmation')
  await call('Cart_customerChanged', { id: 'ada' } as never)
  await expect.poll(screen).toBe('checkout')
  history.back()
  await new Promise(resolve => setTimeout(resolve, 200))
  expect(screen()).toBe('checkout')

  page.shell.showConfirmation(order)
  await expect.poll(() => document.body.textContent).toContain('We’ve received your order.')
  expect(screen()).toBe('checkout')
})

test('an address on a merchant’s site leads a guest into the cart’s page as far as she may go', async () => {
  const page = new CartController('Cart')
  const askedToSignIn = vi.spyOn(page, 'makeCall')
  page.start()
  await page.states.start()
  const end = async (name: Parameters<typeof page.states.go>[0]) => {
    await page.states.go(name)
    return page.states.current?.name
  }
  expect(await end('termsAndConditions')).toBe('termsAndConditions')
  expect(await end('club')).toBe('wineClub')
  expect(await end('creditCardForm')).toBe('checkout')
  expect(askedToSignIn).not.toHaveBeenCalledWith('customerLogin', undefined)
  expect(await end('login')).toBe('checkout')
  expect(askedToSignIn).toHaveBeenCalledWith('customerLogin', undefined)
  await call('Cart_customerChanged', { id: 'june' } as never)
  expect(await end('creditCardForm')).toBe('creditCardForm')
})

test('at a store without delivery the cart opens for a way in which the store sells', async () => {
  vi.spyOn(merchants(), 'getMerchant').mockImplementation(async (id = '') => ({
    id,
    pickup: true,
    shipping: true,
  }))
  const { shell } = new CartController('Cart')
  shell.owner.setMerchant('store')
  await shell.goToCheckout()
  await expect.poll(() => shell.sdkCart.offer_type).toBe('pick_up')
  shell.setOfferType('shipping')
  await shell.goToCheckout()
  expect(shell.sdkCart.offer_type).toBe('shipping')
})

test('who has closed the cart while she joined a club is welcomed when she opens it', async () => {
  const page = new CartController('Cart')
  page.start()
  await page.states.start()
  await call('Cart_customerChanged', { id: 'june' } as never)
  page.shell.showNewMembership({ customer: { id: 'june' } } as never, {} as never)
  const screen = () => page.states.current?.name
  await expect.poll(screen).toBe('wineClubConfirmation')
  await page.shell.goToCheckout()
  expect(screen()).toBe('wineClubConfirmation')
})

test('what is asked over a screen goes with it, and what is told there stays', async () => {
  const page = new CartController('Cart')
  page.start()
  await page.states.start()
  await call('Cart_customerChanged', { id: 'june' } as never)
  await page.states.go('paymentForm')
  showAddresses(page.customers, 'Payment')
  const tip = openPopup({ title: 'Enter Your Tip ($)' })
  void messages().alert('Please sign in first.')
  history.back()
  expect(await tip).toBeUndefined()
  const dialogs = [...document.querySelectorAll('[aria-modal]')].map(dialog => dialog.textContent)
  expect(dialogs).toEqual([expect.stringContaining('Please sign in first.')])
})

test('what she has opened since she signed in stays, until somebody else is there', async () => {
  const page = new CartController('Cart')
  page.start()
  await page.states.start()
  modals().showModal(() => 'Other stores have it, too', '')
  const shown = () => document.body.textContent
  await call('Cart_customerChanged', { id: 'june' } as never)
  expect(shown()).toContain('Other stores')
  await call('Cart_customerChanged', { id: 'ada' } as never)
  expect(shown()).not.toContain('Other stores')
})

test('nobody pays with her store credit because the last shopper did', async () => {
  const page = new CartController('Cart')
  page.start()
  const store = { id: 'store', user_defined_store_credit: true }
  const pays = () => page.customers.shouldUseStoreCredit(store)
  await call('Cart_customerChanged', { id: 'june', storeCredits: 20 } as never)
  page.customers.setStoreCredit(true)
  await call('Cart_customerChanged', { id: 'june', storeCredits: 25 } as never)
  expect(pays()).toBe(true)
  await call('Cart_customerChanged', { id: 'ada', storeCredits: 30 } as never)
  expect(pays()).toBe(false)
})

test('a merchant’s page may give a promo code as a number, and take it back with none', async () => {
  const page = new CartController('Cart')
  page.start()
  for (const [given, code] of [
    [2027, '2027'],
    ['', ''],
    [' SPRING ', 'SPRING'],
    [undefined, ''],
  ] as const) {
    cartStore().useCoupon(given as string)
    await expect.poll(() => page.shell.sdkCart.promo_code).toBe(code)
  }
})
