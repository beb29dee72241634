/*
 * Signs a shopper in through a first ticket purchase, cancels it, and then times a second tap on
 * the same event. The browser context is new, so the sign-in has to happen on the way, and doing
 * it in the first pass keeps it out of the measured time.
 */
import type { Browser } from 'playwright-core'
import { addShopperJune, JUNES_EMAIL } from '../../stand-ins/known-shopper'
import type { StandInServers } from '../../stand-ins/servers'
import { SHOPPER_JUNE } from '../../stand-ins/shoppers'

/**
 * Measures the time from a signed-in shopper's tap on "Get Tickets" until the prices show. Also
 * counts all requests in that time, and those before the request for the prices.
 */
export async function measureTimeToTicketPrices(browser: Browser, servers: StandInServers) {
  addShopperJune(servers.backend)
  const context = await browser.newContext({ viewport: { width: 1200, height: 900 } })
  const page = await context.newPage()
  await page.goto(`${servers.site.origin}/shop/events.html`)
  const events = page.frameLocator('#pellmora-events-iframe')
  const buy = events.getByRole('button', { name: 'Get Tickets' })
  await events.getByText('Loire by the glass').click()
  await buy.click()
  await events.getByText('Continue with Email').click()
  await events.getByPlaceholder('Email *').fill(JUNES_EMAIL)
  await events.getByRole('button', { name: 'Next' }).click()
  await events.getByPlaceholder('Password *').fill(SHOPPER_JUNE.password)
  await events.getByRole('button', { name: 'Login', exact: true }).click()
  await events.getByText('Total', { exact: true }).waitFor()
  await events.getByRole('button', { name: 'Cancel' }).click()
  // Requests still under way from the cancelled purchase get a second to arrive, or they would
  // count towards the measured one.
  await page.waitForTimeout(1000)

  const { requests } = servers.backend
  const before = requests.length
  const start = performance.now()
  await buy.click()
  await events.getByText('Total', { exact: true }).waitFor()
  const ms = performance.now() - start
  const operations = requests.slice(before).map(({ operation }) => operation)
  await context.close()
  // The index equals the number of requests ahead of the one for the prices: 2 if it came third,
  // and -1 if it never came.
  return { ms, requests: operations.length, before: operations.indexOf('payments.previewOrder') }
}
