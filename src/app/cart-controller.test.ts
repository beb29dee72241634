// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { call } from '../bridge/remote-function'
import { messages } from '../common/message-service'
import { modals } from '../common/modal-service'
import { storage } from '../common/storage-service'
import { cartStore } from '../models/cart-store'
import { merchantsService } from '../models/merchants-service'
import { openPopup } from '../pieces/popup'
import { showAddresses } from '../shopper/checkout/address-and-card-lists'
import { mount } from '../view/redraw'
import { CartController } from './cart-controller'
import type { ConfirmedOrder } from './checkout/checkout-flow'

// Undoes the spies on makeCall and getMerchant, so that they don't reach into later tests.
afterEach(() => void vi.restoreAllMocks())

test('bottles that are added during the payment lead back to the cart before they are paid', async () => {
  const controller = new CartController('Cart')
  controller.start()
  // The router starts after the controller, because start() adds the guard that decides about the
  // first screen.
  await controller.router.start()
  onTestFinished(mount(() => controller.view(), document.body))
  const screen = () => controller.router.current?.name
  const { flow } = controller
  const addBottle = (option_id: string) => {
    const option = { option_id, merchant_id: 'store', price: 20 }
    return flow.cartService.add({ product: { id: option_id, option }, quantity: 1 })
  }
  await addBottle('chablis')
  // The payment form is not among the guest screens. Without a signed-in shopper, the guard would
  // send toPaymentForm() back to the cart.
  await call('Cart_customerChanged', { id: 'june' } as never)
  flow.toPaymentForm()
  // Waits for the form itself and not for the screen's name, because the payment's script is
  // loaded lazily.
  await expect.poll(() => document.getElementById('payment-form')).toBeTruthy()
  await addBottle('barolo')
  await expect.poll(screen).toBe('checkout')
  await expect.poll(() => document.body.textContent).toContain('more in your cart')
  // Nothing was added since the cart came back, so the second attempt must get through to the
  // payment.
  flow.toPaymentForm()
  await expect.poll(() => document.getElementById('payment-form')).toBeTruthy()
  expect(screen()).toBe('paymentForm')
})

test('in a tab of its own, the cart’s page reads the browser’s storage and waits for no other window', async () => {
  localStorage.setItem('left', 'a bottle')
  // The test's window is the outermost one, so start() calls initWebMobile(), and the value can be
  // read without a merchant's page that answers.
  new CartController('Cart').start()
  expect(await storage().fetch('left')).toBe('a bottle')
})

test('an order is shown only to the shopper who has placed it', async () => {
  const controller = new CartController('Cart')
  controller.start()
  await controller.router.start()
  const backendAnswer = {
    order: { id: 'one' },
    user: { delivery_address: { full_address: 'Her door' } },
  }
  const order = { customer: { id: 'june' }, backendAnswer, lines: [] } as unknown as ConfirmedOrder
  const screen = () => controller.router.current?.name
  await expect.poll(screen).toBe('checkout')

  await call('Cart_customerChanged', { id: 'june' } as never)
  controller.flow.showAndAnnounceOrder(order)
  await expect.poll(screen).toBe('confirmation')
  // The order names June as its customer, so it may not stay on the screen once Ada is signed in.
  await call('Cart_customerChanged', { id: 'ada' } as never)
  await expect.poll(screen).toBe('checkout')
  // The back button might lead to the confirmation's entry in the history. The guard then has to
  // refuse it, because the order isn't Ada's.
  history.back()
  // The screen is the cart already, so polling would succeed at once. The pause gives a wrong
  // screen the time to appear.
  await new Promise(resolve => setTimeout(resolve, 200))
  expect(screen()).toBe('checkout')

  // The payment may end after the shopper has changed. Ada then gets a short message, and the cart
  // stays. The controller's view isn't mounted in this test, so the text comes from outside the
  // screens.
  controller.flow.showAndAnnounceOrder(order)
  await expect.poll(() => document.body.textContent).toContain('We’ve received your order.')
  expect(screen()).toBe('checkout')
})

test('a link to a screen that can’t be shown opens the cart or the list of clubs', async () => {
  const controller = new CartController('Cart')
  // The spy only watches: the real makeCall still runs.
  const askedToSignIn = vi.spyOn(controller, 'makeCall')
  controller.start()
  await controller.router.start()
  const screenAfter = async (name: Parameters<typeof controller.router.go>[0]) => {
    await controller.router.go(name)
    return controller.router.current?.name
  }
  expect(await screenAfter('termsAndConditions')).toBe('termsAndConditions')
  // The link carries no club, so the guard replaces the screen with the list of clubs.
  expect(await screenAfter('club')).toBe('wineClub')
  expect(await screenAfter('creditCardForm')).toBe('checkout')
  // A guest who is turned away from the card form just sees the cart. Only links to the sign-in
  // screens make the guard call signInShopper(), and it passes no `stayOpen`, hence the undefined.
  expect(askedToSignIn).not.toHaveBeenCalledWith('customerLogin', undefined)
  expect(await screenAfter('login')).toBe('checkout')
  expect(askedToSignIn).toHaveBeenCalledWith('customerLogin', undefined)
  await call('Cart_customerChanged', { id: 'june' } as never)
  expect(await screenAfter('creditCardForm')).toBe('creditCardForm')
})

test('at a store without delivery the cart opens for pick-up, and keeps a choice of shipping', async () => {
  // This store offers pick-up and shipping but says nothing of delivery.
  vi.spyOn(merchantsService(), 'getMerchant').mockImplementation(async (id = '') => ({
    id,
    pickup: true,
    shipping: true,
  }))
  const { flow } = new CartController('Cart')
  flow.cartService.setMerchant('store')
  await flow.goToCheckout()
  await expect.poll(() => flow.sdkCart.offer_type).toBe('pick_up')
  flow.setOfferType('shipping')
  // The second visit to the cart must not put pick-up back in place of the shopper's own choice.
  await flow.goToCheckout()
  expect(flow.sdkCart.offer_type).toBe('shipping')
})

test('the confirmation of a new membership is still shown when the cart’s panel opens', async () => {
  const controller = new CartController('Cart')
  controller.start()
  await controller.router.start()
  await call('Cart_customerChanged', { id: 'june' } as never)
  controller.flow.showNewMembership({ customer: { id: 'june' } } as never, {} as never)
  const screen = () => controller.router.current?.name
  await expect.poll(screen).toBe('wineClubConfirmation')
  // This would normally lead to the cart, but the shopper hasn't seen the confirmation yet. It
  // gives way only when the panel closes after having been open.
  await controller.flow.goToCheckout()
  expect(screen()).toBe('wineClubConfirmation')
})

test('a pop-up closes with its screen, unless it is an alert', async () => {
  const controller = new CartController('Cart')
  controller.start()
  await controller.router.start()
  await call('Cart_customerChanged', { id: 'june' } as never)
  // Puts the payment on top of the cart in the history, so that going back changes the screen and
  // dismisses the layers.
  await controller.router.go('paymentForm')
  showAddresses(controller.customerService, 'Payment')
  const tip = openPopup({ title: 'Enter Your Tip ($)' })
  void messages().alert('Please sign in first.')
  history.back()
  // A pop-up that is dismissed without an answer resolves to undefined. Awaiting it also makes
  // sure that the navigation has happened before the dialogs are counted.
  expect(await tip).toBeUndefined()
  const dialogs = [...document.querySelectorAll('[aria-modal]')].map(dialog => dialog.textContent)
  // The list of addresses must be gone as well, so the alert is the only dialog left.
  expect(dialogs).toEqual([expect.stringContaining('Please sign in first.')])
})

test('a guest’s open pop-up stays after the sign-in, until another shopper signs in', async () => {
  const controller = new CartController('Cart')
  controller.start()
  await controller.router.start()
  modals().showModal(() => 'Other stores have it, too', '')
  const pageText = () => document.body.textContent
  // A guest who signs in is still the same person, so what they had opened stays. Only the change
  // from June to Ada closes it.
  await call('Cart_customerChanged', { id: 'june' } as never)
  expect(pageText()).toContain('Other stores')
  await call('Cart_customerChanged', { id: 'ada' } as never)
  expect(pageText()).not.toContain('Other stores')
})

test('the choice to pay with store credit does not last for the next shopper', async () => {
  const controller = new CartController('Cart')
  controller.start()
  const store = { id: 'store', user_defined_store_credit: true }
  const paysWithCredit = () => controller.customerService.shouldUseStoreCredit(store)
  await call('Cart_customerChanged', { id: 'june', storeCredits: 20 } as never)
  controller.customerService.setStoreCredit(true)
  // The same id with a new balance, 25 instead of 20, is only an update, so June's choice survives
  // it. Ada's different id resets the choice, although she has credit of her own.
  await call('Cart_customerChanged', { id: 'june', storeCredits: 25 } as never)
  expect(paysWithCredit()).toBe(true)
  await call('Cart_customerChanged', { id: 'ada', storeCredits: 30 } as never)
  expect(paysWithCredit()).toBe(false)
})

test('a merchant’s page can set and clear the promo code', async () => {
  const controller = new CartController('Cart')
  controller.start()
  // Numbers become text, spaces around a code are cut off, and undefined clears it. Each expected
  // code differs from the one before, so the poll can't succeed on a value left from the previous
  // round.
  for (const [given, code] of [
    [2027, '2027'],
    ['', ''],
    [' SPRING ', 'SPRING'],
    [undefined, ''],
  ] as const) {
    cartStore().useCoupon(given as string)
    await expect.poll(() => controller.flow.sdkCart.promo_code).toBe(code)
  }
})
