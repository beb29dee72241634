/*
 * Walks through searches, sign-up, checkout and the phone app with unusual words, then looks for
 * these words in what the pages reported and stored. A recorder replaces the receivers of reports
 * before a page's own scripts run, so it has to be set up before the first page opens. Some
 * operations are refused once with a message that names the shopper, because error texts can end
 * up in reports, too. Each search for private words comes after a wait for expected reports, as an
 * empty record would pass without proving anything.
 */
import type { BrowserContext, FrameLocator, Page } from 'playwright-core'
import { expect } from 'vitest'
import type { OperationName } from '../stand-ins/backend/router'
import { addShopperJune } from '../stand-ins/known-shopper'
import type { StandInServers } from '../stand-ins/servers'
import { createTextFinder } from './find-typed-text'
import { journey, phoneJourney } from './journey'
import { signInAt } from './sign-in'

/** What the shopper of these tests types. No part of it is in the data of a store or a product. */
const SHOPPER = {
  name: 'Quillanne Vexmuddle',
  email: 'quillanne@vexmuddle.test',
  password: 'grumbleplum',
  phone: '603 927 4186',
}
/**
 * The keys are the labels of the form's fields, which the checkout below uses to fill them in.
 */
const CARD = { 'Card Number': '4242424242424242', Exp: '12/41', CVV: '123', Zip: '02903' }
/** The products that this search finds have other capitals in their names. So only the typed text matches. */
const PRODUCT_SEARCH = 'vELLoRotta'
const STORE_SEARCH = 'wobblethorpe lane'
const POSITION = { latitude: 41.82713, longitude: -71.40127 }
/**
 * The name is split, so that a report with only the first or the last name is found as well. The
 * last two words come from the delivery address and from the message sent to the phone app.
 */
const findTypedText = createTextFinder([
  ...SHOPPER.name.split(' '),
  SHOPPER.email,
  SHOPPER.password,
  SHOPPER.phone,
  CARD['Card Number'],
  'wobblethorpe',
  'Benefit',
  'snorkel',
])
/**
 * The pattern minds capitals: vELLoRotta is the typed search, while Vellorotta may be a product's
 * name. The coordinates are cut short, so that a position shortened to 41.827 still counts.
 */
const isPrivate = (report: string) =>
  Boolean(findTypedText(report) ?? /vELLoRotta|-71\.4|41\.82/.exec(report))

/**
 * Records all that the context's windows report from now on: to Google, Facebook and the phone app's analytics
 * plug-in, to the backend's usage statistics, and to the console.
 */
async function recordReports(context: BrowserContext, { backend }: StandInServers) {
  const reports: string[] = []
  // The function exists in the frames and later pages of the context, too, so their reports end up
  // in this one list outside the browser.
  await context.exposeFunction('addReport', (report: string) => void reports.push(report))
  await context.addInitScript(() => {
    const reportTo =
      (receiver: string) =>
      (...words: unknown[]) => {
        // The message of an error is not enumerable, so JSON.stringify would turn the error into
        // {} and hide its text.
        const texts = words.map(word =>
          word instanceof Error ? word.message : JSON.stringify(word),
        )
        // Object returns the same window, but without its type, which doesn't know this function.
        Object(window).addReport([receiver, ...texts].join(' '))
      }
    // Any method name gives a recorder, so a call of ga.trackView is noted as "app trackView". The
    // name "then" gives false, because an object with such a method would be taken for a promise
    // when awaited.
    const plugIn = { get: (_: object, name: string) => name !== 'then' && reportTo(`app ${name}`) }
    Object.assign(window, {
      gtag: reportTo('Google'),
      fbq: reportTo('Facebook'),
      ga: new Proxy({}, plugIn),
    })
    for (const level of ['debug', 'log', 'info', 'warn', 'error'] as const) {
      // The original method is kept before it is replaced. Otherwise the new one would call itself
      // without end.
      const [write, report] = [console[level], reportTo('console')]
      console[level] = (...words) => {
        report(...words)
        write(...words)
      }
    }
  })
  // This is a function because the backend's list grows during the test. Each call reads it
  // afresh.
  const statistics = () =>
    backend.requests
      .filter(({ path }) => path.includes('widget_stat'))
      .map(({ parameters }) => `statistics ${JSON.stringify(parameters)}`)
  return {
    /** Waits until these texts were reported. */
    async waitFor(...texts: string[]) {
      // The texts may arrive in any order, since each is looked for in the whole record so far.
      for (const text of texts)
        await expect.poll(() => [...reports, ...statistics()].join('\n')).toContain(text)
    },
    // Returns the reports themselves and not a count, so a failed comparison shows which ones had
    // private words.
    withPrivateWords: () => [...reports, ...statistics()].filter(isPrivate),
  }
}

/** Lets the backend refuse an operation once, with a message that names the shopper. */
async function seeRefusal(
  { backend }: StandInServers,
  screen: Page | FrameLocator,
  operation: OperationName,
  tap: () => Promise<void>,
) {
  const description = `${operation} is not for ${SHOPPER.name}, ${SHOPPER.email}.`
  backend.faults.refuse(operation, { result: 4, description })
  await tap()
  // The fault may be healed only once the message shows. Healed earlier, a slow request could
  // still succeed, and the next try would then be a second one.
  await screen.getByText(description).first().waitFor()
  backend.faults.heal(operation)
}

journey(
  'a merchant’s page reports nothing that a shopper types, and keeps none of it after a sign-out',
  async ({ context, page, servers }) => {
    await context.grantPermissions(['geolocation'])
    // "Locate me" gets this position from the browser, and isPrivate looks for its digits.
    await context.setGeolocation(POSITION)
    await context.addInitScript(() => localStorage.setItem('ageVerified', 'true'))
    const reports = await recordReports(context, servers)
    const { origin } = servers.site

    // The address holds a search and an email, so a report that includes the page's address is
    // caught as well.
    await page.goto(`${origin}/shop/stores.html?pm-query=${PRODUCT_SEARCH}&email=${SHOPPER.email}`)
    const stores = page.frameLocator('#stores iframe')
    await stores.getByPlaceholder('Search store or address').fill(STORE_SEARCH)
    await page.keyboard.press('Enter')
    await stores.getByRole('button', { name: 'Locate me' }).click()
    await stores.getByRole('button', { name: 'Zoom out' }).click()
    // The next step leaves this page, and reports that are still on their way could be lost.
    await reports.waitFor('searchChanged', 'mapCenterChanged', 'CartAndProfileWidget')

    // Unlike a goto without options, this passes the old address, with the email in it, to the new
    // page as its referrer.
    await page.evaluate(address => location.assign(address), `${origin}/shop/inline.html`)
    await page.getByPlaceholder('Search something').fill(PRODUCT_SEARCH)
    await page.keyboard.press('Enter')
    await page.getByRole('checkbox', { name: '$30 to $60' }).check()
    await page.locator('.name > *').getByText('Barolo').click()
    await page.locator('#product-cart-actions').getByText('Add To Cart').click()
    await page.getByRole('button', { name: /^Cart/ }).click()
    const cart = page.frameLocator('#pellmora-cart-iframe')
    const account = page.frameLocator('#pellmora-customer-profile-iframe')
    await cart.getByRole('button', { name: 'Proceed to Checkout' }).click()
    await account.getByText('Continue with Email').click()
    await account.getByPlaceholder('Email *').fill(SHOPPER.email)
    await account.getByText('Next').click()
    await account.getByPlaceholder('Full Name *').fill(SHOPPER.name)
    await account.getByPlaceholder('Password *', { exact: true }).fill(SHOPPER.password)
    await account.getByPlaceholder('Password Confirmation *').fill(SHOPPER.password)
    const signUp = () => account.getByRole('button', { name: 'Sign Up' }).click()
    await seeRefusal(servers, account, 'signUp', signUp)
    await signUp()

    await cart.getByText('Add Address').click()
    await cart.getByPlaceholder('Enter street address and zip code').fill('12 bene')
    await cart.getByText('12 Benefit Street').click()
    const saveAddress = () => cart.getByText('Save Address').click()
    await seeRefusal(servers, cart, 'addDeliveryAddress', saveAddress)
    await saveAddress()
    // The form disappears only after the second, accepted try, so the steps below start with a
    // saved address.
    await cart.getByText('Save Address').waitFor({ state: 'hidden' })
    await cart.getByPlaceholder('Add Number').fill(SHOPPER.phone)
    await cart.getByText('Add Card').click()
    for (const [name, text] of Object.entries(CARD)) await cart.getByLabel(name).fill(text)
    await cart.getByText('Save Credit Card').click()
    const useAddress = cart.getByText('Use 12 Benefit Street')
    await useAddress.click()
    await useAddress.waitFor({ state: 'hidden' })
    // The switch to pickup needs a new total, which is refused. The order then goes on as a
    // delivery.
    await seeRefusal(servers, cart, 'getTotal', () =>
      cart.getByRole('button', { name: 'Pickup' }).click(),
    )
    await cart.getByRole('button', { name: 'Delivery' }).click()
    const placeOrder = () => cart.getByRole('button', { name: 'Place Order' }).click()
    await seeRefusal(servers, cart, 'placeOrder', placeOrder)
    await placeOrder()
    await cart.getByText('Thank you!').waitFor()
    // These reports come from the sign-up, the payment and the finished order, so the record
    // reaches to the end of the checkout before it is searched.
    await reports.waitFor('paramsChanged', 'Register', 'Payment', 'purchase')
    expect(reports.withPrivateWords()).toEqual([])

    // Elements that show a product's price for an address store it here.
    await page.evaluate(() => localStorage.setItem('lastKnownLocation', '12 Benefit Street'))
    await cart.getByRole('button', { name: 'Done' }).click()
    await cart.getByText('Logout').click()
    // The sign-out goes on after the tap, so the storage is read again until the words are gone.
    const findStored = async () =>
      isPrivate(await page.evaluate(() => JSON.stringify(localStorage)))
    await expect.poll(findStored).toBe(false)
  },
)

journey(
  'an address that a shopper has typed to find a store is gone after the sign-out',
  async ({ page, servers }) => {
    addShopperJune(servers.backend)
    await page.addInitScript(() => localStorage.setItem('ageVerified', 'true'))
    const account = page.frameLocator('#pellmora-customer-profile-iframe')
    const openAccount = () => page.locator('#pellmora-customer-profile-button').click()
    const map = page.frameLocator('#stores iframe')
    const list = page.frameLocator('#pellmora-multi-store-picker-list-stores-iframe')
    // Both rounds use the same page and backend. The sign-out at the end of the first lets the
    // second sign in again.
    for (const [address, stores] of [
      ['/shop/stores.html', map],
      ['/shop/house.html', list],
    ] as const) {
      await page.goto(servers.site.origin + address)
      await openAccount()
      await signInAt(account)
      await account.getByText('Logout').waitFor()
      await page.keyboard.press('Escape')

      if (stores === list) await page.getByRole('button', { name: 'Change' }).click()
      await stores.getByRole('combobox').first().fill('12 bene')
      await stores.getByText('12 Benefit Street').first().click()
      // The text of an element doesn't include what its inputs hold, so their values are added to
      // it.
      const findAddress = () =>
        stores.locator('body').evaluate(body => {
          const typed = [...body.querySelectorAll('input')].map(({ value }) => value)
          return `${body.textContent} ${typed}`.includes('Benefit Street')
        })
      // This must be true first. Otherwise the check after the sign-out would also pass if the
      // address had never been shown.
      await expect.poll(findAddress).toBe(true)
      if (stores === list) await stores.getByRole('button', { name: 'Close' }).click()
      await openAccount()
      await account.getByText('Logout').click()
      await expect.poll(findAddress).toBe(false)
    }
  },
)

phoneJourney(
  'the phone app reports nothing that a shopper types or that the store writes to one',
  async ({ page, servers }) => {
    for (const store of servers.backend.database.stores) delete store.app_notification
    const reports = await recordReports(page.context(), servers)
    const button = (name: string | RegExp) => page.getByRole('button', { name }).first()
    await page.goto(`${servers.widgets.origin}/store_mobile/?native-shell=Android`)
    await button('Yes').tap()
    await button('Search').tap()
    await page.getByRole('searchbox').fill(PRODUCT_SEARCH)
    await page.keyboard.press('Enter')
    // The function runs in the browser and can't see SHOPPER, so the name is passed to it as an
    // argument.
    await page.evaluate(name => {
      const actions = [{ title: 'Taste', callback: 'push.openProduct', params: { id: 'gin' } }]
      const message = `${name}, your snorkel is here.`
      Object(window).phone.sendPushToOpenApp({ message, additionalData: { actions } })
    }, SHOPPER.name)
    await page.getByRole('alertdialog').getByRole('button', { name: 'Close' }).tap()

    await button('Profile').tap()
    await button('Continue with Phone').tap()
    await page.getByPlaceholder('Phone Number').fill(SHOPPER.phone)
    await button('Next').tap()
    await page.getByPlaceholder('Full Name *').fill(SHOPPER.name)
    await page.getByPlaceholder('Email *').fill(SHOPPER.email)
    const sendCode = () => button('Send me a verification code').tap()
    await seeRefusal(servers, page, 'sendLoginToken', sendCode)
    await sendCode()
    await page.getByPlaceholder('Verification code').waitFor()
    // The closed notification, the pushed message and the refused code each leave a report. The
    // search for private words has to wait for them.
    await reports.waitFor('appNotification.closed', 'received_in_app_push', 'init token failed')
    expect(reports.withPrivateWords()).toEqual([])
  },
)
