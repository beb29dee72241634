/*
 * Runs the Android variant of the app against a simulated phone at `window.phone`, which the tests
 * use to press the back button and to cut the network. The `phone` fixture opens the app before a
 * test starts, so each test begins at the question about the age. The first test is one long
 * session in which each stage continues from the screen that the last one left.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { addShopperJune, JUNES_EMAIL } from '../stand-ins/known-shopper'
import { SHOPPER_JUNE } from '../stand-ins/shoppers'
import { phoneJourney } from './journey'

const test = phoneJourney.extend<{ phone: Page }>({
  phone: async ({ page, servers }, use) => {
    await page.goto(`${servers.widgets.origin}/store_mobile/?native-shell=Android`)
    await use(page)
  },
})

const pressBack = (phone: Page) => phone.evaluate(() => window.phone?.pressBack())
/**
 * The state is passed as an argument because the inner function runs in the browser, without
 * access to the test's variables.
 */
const setOnline = (phone: Page, online: boolean) =>
  phone.evaluate(online => window.phone?.setOnline(online), online)
/** The app's preferences. The phone keeps them even when cookies are cleared. */
const storedPreferences = (phone: Page) =>
  phone.evaluate(() => localStorage.getItem('phone preferences') ?? '')
const button = (phone: Page, name: string) => phone.getByRole('button', { name, exact: true })

/** Confirms the age and closes the store's notification, which covers the home screen. */
async function enterApp(phone: Page) {
  await button(phone, 'Yes').tap()
  const message = phone.getByRole('alertdialog')
  await message.getByRole('button', { name: 'Close' }).tap()
  await message.waitFor({ state: 'detached' })
}

test('the app works with the phone’s back button, without a network and after a restart', async ({
  phone,
  servers,
}) => {
  addShopperJune(servers.backend)
  await phone.getByRole('heading', { name: 'Are you over 21?' }).waitFor()
  // The back button must not skip the question: `enterApp` still needs its "Yes" button.
  await pressBack(phone)
  await enterApp(phone)

  // On the home screen the back button offers to exit the app, and elsewhere it goes back.
  await pressBack(phone)
  await phone.getByText('Are you sure you want to exit the app?').waitFor()
  await button(phone, 'No').tap()
  await button(phone, 'Profile').tap()
  const byEmail = phone.getByText('Continue with Email')
  await byEmail.waitFor()
  await pressBack(phone)
  await byEmail.waitFor({ state: 'hidden' })

  await button(phone, 'Profile').tap()
  await byEmail.tap()
  const email = phone.getByPlaceholder('Email *')
  await email.waitFor()
  // Back in the email form leads to the choice of sign-in methods and doesn't close the profile,
  // so `byEmail` can be tapped again at once.
  await pressBack(phone)
  await byEmail.tap()
  await email.fill(JUNES_EMAIL)
  await setOnline(phone, false)
  const offline = phone.getByRole('heading', { name: 'You are offline' })
  await offline.waitFor()
  // Neither the back button nor "Reload" may spoil the session while the network is missing. The
  // typed address is still in its field afterwards, so the form has survived.
  await pressBack(phone)
  await button(phone, 'Reload').tap()
  await setOnline(phone, true)
  await offline.waitFor({ state: 'detached' })
  expect(await email.inputValue()).toBe(JUNES_EMAIL)

  await email.press('Enter')
  await phone.getByPlaceholder('Password *').fill(SHOPPER_JUNE.password)
  await phone.keyboard.press('Enter')
  const emailInProfile = phone.getByText(JUNES_EMAIL, { exact: true })
  await emailInProfile.waitFor()
  // The token has to be stored before the cookies go, because the sign-in after the reload depends
  // on it.
  await expect.poll(() => storedPreferences(phone)).toContain('remember_token')

  // Without cookies the old session is gone. The address can show in the profile again only if the
  // app signs in from its stored preferences.
  await phone.context().clearCookies()
  await phone.reload()
  await button(phone, 'Profile').tap()
  await emailInProfile.waitFor()
})

test('a minor cannot get into the app', async ({ phone }) => {
  await button(phone, 'No').tap()
  await phone.getByText('You Must Be Over 21 To Use This App').waitFor()
  await pressBack(phone)
  await phone.keyboard.press('Escape')
  // Counts buttons that are neither disabled nor inside an inert element. `count()` doesn't wait,
  // so it runs after both attempts to leave the message.
  expect(await phone.locator('button:enabled:not([inert] *)').count()).toBe(0)
})
