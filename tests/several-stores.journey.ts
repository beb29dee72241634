/*
 * Follows shoppers on sites that sell for more than one store: choosing a store, keeping that
 * choice, and moving between stores, maps and the cart. The choice is checked after reloads and
 * through links, with local storage and without it. Several tests break a backend operation before
 * the page opens, because the first load has to meet the fault. Prices, names and ids tell which
 * store a view is using.
 */
import { expect } from 'vitest'
import { NEWPORT_ID, PROVIDENCE_ID } from '../stand-ins/backend/shop/stores'
import { addShopperJune, JUNES_EMAIL } from '../stand-ins/known-shopper'
import { SHOPPER_JUNE } from '../stand-ins/shoppers'
import { journey, journeyAlsoInFirefox } from './journey'

journey(
  'a store’s page shows its delivery areas and fees, opens the map, and calls the store',
  async ({ context, page, servers }) => {
    servers.backend.faults.break('merchants.getDetails', 500)
    await page.goto(`${servers.site.origin}/shop/store.html`)
    const store = page.frameLocator('#pellmora-store-info-iframe')
    // Without the exact match, "1" would also find the buttons with the street number 118 and with
    // the phone number.
    const button = (name: string) => store.getByRole('button', { name, exact: true })
    await store.getByText('The store didn’t load').waitFor()
    // The backend must work again before the tap, or the second try would fail like the first.
    servers.backend.faults.heal()
    await button('Try again').click()

    await button('1').press('Enter')
    await store.getByText('$5.99 Delivery Fee. Free Delivery Above: $50').waitFor()
    await button('All').press('Enter')
    await store.getByText('Delivery Fee.').waitFor({ state: 'detached' })

    // The wait starts before the click and is awaited after it, so a quick request isn't missed.
    // It listens on the context, which also covers a map in a new window.
    const map = context.waitForEvent('request', request => request.url().includes('Wickenmoor'))
    await button('118 Wickenmoor Street, Providence, RI 02903').click()
    await map
    // The callback puts the number in the title, where the test can read it. It gets the digits
    // alone: (401) 555-0118 arrives as 4015550118.
    await page.evaluate(
      `pellmoraWidget.storeInfoWidget.onPhoneClicked(phone => { document.title = phone })`,
    )
    await button('(401) 555-0118').click()
    await expect.poll(() => page.title()).toBe('4015550118')
  },
)

journey(
  'a site for several stores remembers the chosen store, after a reload and from a link',
  async ({ page, servers }) => {
    // This stays broken for the whole test, so the list and the choice have to work without it.
    servers.backend.faults.break('merchants.preferredMerchants', 500)
    const site = `${servers.site.origin}/shop/house.html`
    await page.goto(site)
    const list = page.frameLocator('#pellmora-multi-store-picker-list-stores-iframe')
    const card = page.locator('.shopping-from-widget-wrapper')
    const names = list.locator('.merchant-name')
    await list.getByText("Let's find the right store for you").waitFor()
    // The names are read once below, without waiting, so the first one has to be there.
    await names.first().waitFor()
    expect(await names.allTextContents()).toEqual(
      ['Newport', 'Providence', 'Westerly'].map(town => `Tarrow & Finch ${town}`),
    )
    // The list can't be closed before a store is chosen.
    await page.keyboard.press('Escape')
    await list.getByRole('combobox').fill('60 Main Street')
    await list.getByRole('combobox').press('Enter')
    // The typed address moves Providence from the second place to the first.
    await expect.poll(() => names.first().textContent()).toBe('Tarrow & Finch Providence')
    await list.getByRole('button', { name: 'Newport' }).press('Enter')
    await card.getByText('Tarrow & Finch Newport').waitFor()
    await page.reload()
    await card.getByText('Tarrow & Finch Newport').waitFor()
    // Some plug-ins rewrite the page in this way.
    await page.evaluate(`document.body.innerHTML += 'Free glasses'`)
    // The age gate covers this button, so a real click would not reach the button.
    await card.getByText('Change').dispatchEvent('click')
    // The rewriting replaced the page's elements, and listeners on the old ones went with them.
    // The list opens only if the new button works, too.
    await names.first().waitFor()

    // Newport is the remembered store at this point, so the id in the link has to win over it.
    await page.goto(`${site}?merchant-id=${PROVIDENCE_ID}`)
    await card.getByText('Tarrow & Finch Providence').waitFor()
    // A link that somebody shared from another store's shop doesn't change the chosen store.
    await page.goto(`${site}?x#&StoreFrontLocationHash=%23/widget/${NEWPORT_ID}/containers`)
    await card.getByText('Tarrow & Finch Providence').waitFor()
    // The other store's id must also leave the address, not just be ignored.
    expect(page.url()).not.toContain(NEWPORT_ID)
  },
)

journey(
  'without local storage the page’s address remembers the chosen store',
  async ({ page, servers }) => {
    await page.addInitScript(() =>
      Object.defineProperty(window, 'localStorage', {
        // The getter throws as soon as a script touches the property, as browsers do when storage
        // is blocked. So even a check whether the storage exists has to be guarded.
        get() {
          throw new DOMException('Nothing is kept here.', 'SecurityError')
        },
      }),
    )
    await page.goto(`${servers.site.origin}/shop/house.html?framed`)
    const current = page.frameLocator('#pellmora-multi-store-picker-current-store-iframe')
    const list = page.frameLocator('#pellmora-multi-store-picker-list-stores-iframe')
    // Other tests answer the age question by writing to local storage. That is impossible here, so
    // the button is used.
    await page
      .frameLocator('#pellmora-age-verification-iframe')
      .getByRole('button', { name: 'Yes' })
      .click()
    await current.getByText('Tarrow & Finch Providence').waitFor()
    await current.getByRole('button', { name: 'Change' }).click()
    await list.getByRole('heading', { name: 'Newport' }).click()
    await current.getByText('Tarrow & Finch Newport').waitFor()
    // A reload keeps the address but no variables, so Newport can come back only from the address.
    await page.reload()
    await current.getByText('Tarrow & Finch Newport').waitFor()
  },
)

journeyAlsoInFirefox(
  'a bottle from another store replaces the cart only if the shopper agrees',
  async ({ page, servers }) => {
    const offers = `${servers.site.origin}/shop/offers.html`
    await page.goto(offers)
    const lines = page.frameLocator('#pellmora-cart-iframe').locator('.cart-line')
    const inCart = () => lines.allInnerTexts()
    const question = page.getByRole('alertdialog')
    const add = page.locator('[aria-label=add-to-cart]')
    // Ends with the question still open. The caller has to answer it before the next step.
    const takeTwoFromNewport = async () => {
      await page.getByRole('button', { name: /Newport/ }).click()
      await page.getByRole('combobox', { name: 'Quantity' }).click()
      await page.getByRole('option', { name: '2', exact: true }).click()
      await add.click()
      await question.getByText(/switch to Tarrow & Finch Newport/).waitFor()
    }
    await page.getByRole('combobox', { name: 'Enter your address' }).fill('118 Wick')
    await page.getByRole('option').first().click()
    await page.getByRole('button', { name: 'Continue' }).click()
    await add.click()
    // The price shows whose bottle is in the cart: $44.99 before the switch, $47.99 from Newport.
    await expect.poll(inCart).toEqual([expect.stringContaining('$44.99')])

    await takeTwoFromNewport()
    await page.getByRole('button', { name: 'No, keep my cart.' }).click()
    await question.waitFor({ state: 'detached' })
    expect(await inCart()).toEqual([expect.stringContaining('$44.99')])
    // The cart is loaded again, which shows that the refusal left the stored cart alone as well,
    // not only the one on the screen.
    await page.reload()
    await expect.poll(inCart).toEqual([expect.stringContaining('$44.99')])

    await takeTwoFromNewport()
    await page.getByRole('button', { name: 'Yes, clear my cart and switch my store.' }).click()
    await expect.poll(inCart).toEqual([expect.stringContaining('$47.99')])
    // The quantity was chosen before the question came up, and must survive the switch.
    expect(await lines.locator('select').inputValue()).toBe('2')
  },
)

journey(
  'an address typed on a product page is not duplicated in the account, and becomes its default',
  async ({ page, servers }) => {
    const june = addShopperJune(servers.backend)
    // With the default taken away, the last check can pass only if the typed address sets it
    // again.
    june.addresses[0]!.default = false
    await page.goto(`${servers.site.origin}/shop/offers.html`)
    await page.getByRole('combobox', { name: 'Enter your address' }).fill('12 Benefit')
    await page.getByRole('option').first().click()
    await page.getByRole('button', { name: 'Continue' }).click()
    await page.getByRole('button', { name: 'Profile' }).click()
    const account = page.frameLocator('#pellmora-customer-profile-iframe')
    await account.getByText('Continue with Email').click()
    await account.getByPlaceholder('Email *').fill(JUNES_EMAIL)
    await account.getByRole('button', { name: 'Next' }).click()
    await account.getByPlaceholder('Password *').fill(SHOPPER_JUNE.password)
    await account.getByRole('button', { name: 'Login', exact: true }).click()
    // Reads June's addresses in the backend. A single pair shows that no second entry was made for
    // the same street, and true shows that it is now the default.
    const inAccount = () => june.addresses.map(({ id, default: isFirst }) => [id, isFirst])
    await expect.poll(inAccount).toEqual([['home', true]])
  },
)

journey(
  'a link opens the map over a wine maker’s page, and the map leads to the cart',
  async ({ page, servers }) => {
    await page.goto(`${servers.site.origin}/shop/find.html#&show-map`)
    const map = page.locator('.pellmora-store-locator-container')
    const stores = map.frameLocator('iframe')
    const cart = page.frameLocator('#pellmora-cart-iframe')
    await stores.getByRole('button', { name: 'Stores', exact: true }).click()
    await stores.locator('.merchant-search-item').filter({ hasText: 'Newport' }).first().click()
    await stores.getByRole('button', { name: 'Add to Cart' }).first().click()
    await stores.getByRole('button', { name: 'Proceed To Checkout' }).click()
    await cart.getByRole('button', { name: 'Proceed to Checkout' }).waitFor()
    await cart.getByRole('button', { name: 'close' }).click()
    await stores.getByRole('button', { name: 'Close', exact: true }).click()
    await map.waitFor({ state: 'hidden' })
    // Closing the map takes its mark out of the address, and opening it by the button puts it
    // back.
    expect(page.url()).not.toContain('show-map')
    await page.getByRole('button', { name: 'Find a store' }).click()
    await map.waitFor()
    expect(page.url()).toContain('show-map')
    await page.reload()
    // The line has to exist after the reload, but the cart may be closed, so it needn't be
    // visible.
    await cart.locator('.cart-line').waitFor({ state: 'attached' })
  },
)

journey('the map on a merchant’s page opens the shop of a store', async ({ page, servers }) => {
  servers.backend.faults.break('merchants.offeringProduct', 500)
  await page.goto(`${servers.site.origin}/shop/map.html`)
  const tryAgain = page.getByRole('button', { name: 'Try again' })
  await tryAgain.waitFor()
  servers.backend.faults.heal()
  await tryAgain.click()
  const store = page.getByRole('button', { name: 'Tarrow & Finch Newport' })
  await store.waitFor()
  // A merchant's script can also create a `StoreMap` on a map that the page already has.
  await page.evaluate(`{
    const { StoreMap, storemap } = pellmoraWidget
    ownMap = storemap.gMap
    storemap.clearStoreMarkers()
    const again = new StoreMap({ mapInstance: 'ownMap', onReady: () => again.query({ ids: ['vellorotta-barolo'] }) })
  }`)
  // The first map's markers were cleared, and the locator searches anew, so this presses the
  // marker that the second StoreMap made.
  await store.press('Enter')
  await page.getByRole('button', { name: 'Shop!' }).click()
  // The address names both the pressed store and the product that the second map was asked for.
  await page.waitForURL(`**/shop/?merchant-id=${NEWPORT_ID}&product-id=vellorotta-barolo`)
})
