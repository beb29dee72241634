/*
 * Tries what depends on services outside the shop: maps, card fields, social sign-ins and a
 * phone's plug-ins. The journeys use the page's buttons and read the results as text on the page.
 * Some make a service fail on purpose, to check the message, and one then checks that a retry
 * works.
 */
import { expect } from 'vitest'
import { faultCookie } from '../stand-ins/simulated-faults'
import { journey } from './journey'

journey(
  'a shopper enters an address, and sees it and the stores on the map',
  async ({ page, servers }) => {
    // Filters the site's requests anew at each call. The map's script must have been requested
    // exactly once.
    const mapsScriptRequests = () => servers.site.requests.filter(path => path === '/maps.js')
    await page.goto(`${servers.site.origin}/outside.html`)
    await page.getByLabel('Your address').fill('12 bene')
    await page.getByRole('button', { name: '12 Benefit Street, Providence' }).click()
    await page.getByText('0.96 mi to Tarrow & Finch Providence').waitFor()
    expect(mapsScriptRequests()).toHaveLength(1)

    // The map shows the address in its middle. After the shopper drags the map to the next street, another
    // house is there.
    await page.getByRole('button', { name: 'You', exact: true }).waitFor()
    const { x, y, width, height } = (await page.locator('.outside-map').boundingBox())!
    // Drags from near the top edge to 400 pixels further left and near the bottom. On a map of 800
    // × 400 at (0, 0), that is from (400, 80) to (0, 360). The steps in between send several mouse
    // moves, as a hand does.
    await page.mouse.move(x + width / 2, y + 80)
    await page.mouse.down()
    await page.mouse.move(x + width / 2 - 400, y + height - 40, { steps: 4 })
    await page.mouse.up()
    await page.getByRole('button', { name: 'What is in the middle?' }).click()
    // The address arrives after the tap, so the field is read until it has a house number in the
    // other street.
    await expect.poll(() => page.getByLabel('Your address').inputValue()).toMatch(/^\d+ Wicken/)

    // Brings the store's marker back into view after the drag.
    for (let zoom = 0; zoom < 3; zoom++)
      await page.getByRole('button', { name: 'Zoom out' }).click()
    await page.getByRole('button', { name: 'Tarrow & Finch Providence' }).click()
    const bubble = page.locator('.outside-map b')
    expect(await bubble.textContent()).toBe('Tarrow & Finch Providence')
    // A tap near the corner, away from the marker, must close the bubble.
    await page.locator('.outside-map').click({ position: { x: 10, y: 10 } })
    await bubble.waitFor({ state: 'detached' })
  },
)

journey(
  'a card in the payment processor’s fields becomes a nonce once it is valid',
  async ({ page, servers }) => {
    await page.goto(`${servers.site.origin}/outside.html`)
    const field = (name: string) => page.frameLocator(`#hosted-${name} iframe`).getByRole('textbox')
    const save = page.getByRole('button', { name: 'Save hosted card' })
    await field('number').fill('4242 4242 4242 4242')
    await field('postalCode').fill('02903')
    // No month begins with 13, so the field has to be marked as failed, and saving must be
    // refused.
    await field('expirationDate').fill('13')
    await page.locator('#hosted-expirationDate.failed').waitFor()
    await save.click()
    await page.getByText('Some payment input fields are invalid').waitFor()

    await field('expirationDate').fill('12/41')
    await field('cvv').fill('123')
    await save.click()
    // The nonce shows the card's brand, its last four digits and its expiry, so the corrected date
    // was used.
    await page.getByText('visa-4242-12-2041').waitFor()
    expect(await page.locator('#hosted-expirationDate.failed').count()).toBe(0)
  },
)

journey(
  'a shopper signs in with a social network, cancels, or retries after its script failed to load',
  async ({ page, servers }) => {
    await page.goto(`${servers.site.origin}/outside.html`)
    const click = (name: string) => page.getByRole('button', { name, exact: true }).click()
    await click('Sign in with Google')
    await click('Continue')
    await page.getByText('Google’s token: June Marlowe').waitFor()
    await click('Sign in with Google')
    await click('Cancel')
    await page.getByText("We couldn't connect with Google, because: popup_closed_by_user").waitFor()
    await click('Sign in with Facebook')
    await click('Continue')
    await page.getByText('Facebook’s token: June Marlowe').waitFor()

    // The script was loaded before, so the page is reloaded while the route aborts it.
    await page.route('**/facebook-sign-in.js', route => route.abort())
    await page.reload()
    await click('Sign in with Facebook')
    await page.getByText('Facebook cannot be reached.').waitFor()
    // With the route gone, a second tap must request the script again, without another reload.
    await page.unroute('**/facebook-sign-in.js')
    await click('Sign in with Facebook')
    await click('Continue')
  },
)

journey(
  'the phone app uses the phone’s card scanner and push messages',
  async ({ context, page, servers }) => {
    await page.goto(`${servers.widgets.origin}/phone/?native-shell=iOS`)
    const click = (name: string) => page.getByRole('button', { name, exact: true }).click()
    await click('Scan a card')
    await click('Scan')
    await page.getByText('"4242"').waitFor()
    // From now on the scanner's plug-in is missing. The same tap must end with a message instead
    // of waiting forever.
    await context.addCookies([faultCookie({ missingPlugIn: 'cardScanner' })])
    await click('Scan a card')
    await page.getByText('No answer').waitFor()
    await click('Take pushes')
    await click('Allow')
    await page.getByText('registrationId').waitFor()
    await click('Send a push')
    await page.getByText('Harvest week has begun').waitFor()
  },
)
