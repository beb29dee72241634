/*
 * Journeys through the shop, in a frame of its own or as a part of the merchant's page: buying,
 * addresses and history, focus, errors, layout, and calls from the merchant's script. The helpers
 * take a `Shop`, which a frame locator and a page both satisfy, so the same check works for
 * either. `expect.poll` waits for what follows an action, while a plain `expect` relies on an
 * earlier wait that has settled the state. Faults and changed data have to be in place before the
 * request that should meet them. Tests start from `secondVisitJourney`, except the one about the
 * notification.
 */
import type { FrameLocator, Page } from 'playwright-core'
import { expect } from 'vitest'
import { NEWPORT_ID, PROVIDENCE_ID } from '../stand-ins/backend/shop/stores'
import { getFocusedName, tabTo } from './by-keyboard'
import { alsoInFirefox, journey as firstVisitJourney } from './journey'

/** A test with a shopper who has been here before. The age check and the store's notification don't show. */
const secondVisitJourney = firstVisitJourney.extend<{ page: Page }>({
  // Replaces the `page` of the base journey with the same page, prepared. This happens before the
  // test's first `goto`, so the first load already finds the changed store and the stored age
  // check.
  page: async ({ page, servers }, use) => {
    delete servers.backend.database.getStore(PROVIDENCE_ID).app_notification
    await page.addInitScript(() => {
      // The script runs in each new document, frames included. A document without a real origin,
      // such as an empty page, has the string "null" here, and access to `localStorage` would
      // throw there.
      if (origin !== 'null') localStorage.setItem('ageVerified', 'true')
    })
    await use(page)
  },
})
const secondVisitJourneyAlsoInFirefox = alsoInFirefox(secondVisitJourney)

/** The shop, in a frame or as a part of the page. */
type Shop = Pick<FrameLocator, 'locator' | 'getByRole' | 'getByText' | 'getByLabel'>
const shopFrame = (page: Page) => page.frameLocator('#pellmora-store-front-iframe')
const tiles = (shop: Shop) => shop.locator('.pm-product-wrapper')
const productNames = (shop: Shop) => tiles(shop).locator('.name > *')
/**
 * The entries above the current one are buttons in the `nav`, and the current one has
 * `aria-current`. Texts come in the order of the document, so joining them gives the path from
 * "Home" on.
 */
const breadcrumbButtons = (shop: Shop) =>
  shop.locator('.breadcrumbs button[aria-current], .breadcrumbs nav button')
/** The path above the current list or product, like "Home > Wine > Red". */
const getBreadcrumbs = async (shop: Shop) =>
  (await breadcrumbButtons(shop).allTextContents()).join(' > ')
const title = (shop: Shop) => shop.getByRole('heading', { level: 1 })
/** Calls a method of the shop's widget, as the merchant's own script does. */
const callShopWidget = (page: Page, call: string) =>
  page.evaluate(`{
    const widgets = pellmoraWidget.BaseWidget.getRegisteredWidgets()
    widgets.find(({ showProducts }) => showProducts).${call}
  }`)
const getQuery = (page: Page) => new URL(page.url()).search

/**
 * This function is sent to the page and runs there, so it can't use any constant or helper of this
 * file.
 */
const getTopOfShop = () => Math.round(document.getElementById('shop')!.getBoundingClientRect().top)

secondVisitJourneyAlsoInFirefox(
  'a shopper finds a bottle and buys it',
  async ({ servers, page }) => {
    await page.goto(`${servers.site.origin}/shop/`)
    const shop = shopFrame(page)
    // The backend's menu begins with an entry for all products. The shop shows this entry as a button beside
    // the search box, so that its menu begins with "Wine".
    await expect
      .poll(() => shop.locator('.categories-browser li').first().textContent())
      .toBe('Wine')
    await shop.getByRole('button', { name: 'Wine', exact: true }).click()
    await shop.getByRole('link', { name: 'Red', exact: true }).click()
    await shop.getByRole('checkbox', { name: 'Italy' }).check()
    await expect.poll(() => getBreadcrumbs(shop)).toBe('Home > Wine > Red > Italy')
    // The merchant's page requests the menu before the shop's frame has loaded, and the frame uses that
    // answer.
    const menus = servers.backend.requests.filter(({ path }) =>
      path.includes('web_header_categories'),
    )
    expect(menus).toHaveLength(1)

    const bottle = shop.getByRole('link', { name: 'Cascina Vellorotta Barolo', exact: true })
    // The wait starts before the click, because the new tab's event could otherwise be missed.
    const openedTab = page.context().waitForEvent('page')
    // With Control, or Command on a Mac, the browser has to open the link in a new tab. The shop
    // in the first tab must stay at its list, since the test goes on from there.
    await bottle.click({ modifiers: ['ControlOrMeta'] })
    await (await openedTab).waitForURL(/shop\/\?product-id=/)
    await (await openedTab).close()

    // Set only after the other tab is closed, so that the tab's own search isn't held.
    const heldSearch = servers.backend.faults.holdAnswers('merchants.search')
    await bottle.click()
    // The product's page at once shows the data from the list of products. An option that is chosen now stays
    // chosen when the held answer arrives.
    await expect.poll(() => title(shop).textContent()).toBe('Cascina Vellorotta Barolo')
    await shop.getByRole('button', { name: /1\.5L/ }).click()
    // The full data arrives only now, after the choice of 1.5L, and must not reset it.
    heldSearch.releaseAll()
    await shop.locator('#product-cart-actions').getByText('Add To Cart').click()
    await page.getByRole('button', { name: 'Cart' }).click()
    const cart = page.frameLocator('#pellmora-cart-iframe')
    await cart.getByText('Cascina Vellorotta Barolo').waitFor()
    // This is the price of the chosen 1.5L bottle, so it also shows that the choice reached the
    // cart.
    await cart.getByText('$129.00').first().waitFor()
  },
)

secondVisitJourney(
  'a shopper who adds more bottles than are in stock sees the limit in the shop',
  async ({ servers, page }) => {
    await page.goto(`${servers.site.origin}/shop/?product-id=hoshinatsu-blended`)
    const shop = shopFrame(page)
    const add = shop.locator('#product-cart-actions [data-hook="add-to-cart-button"]')
    // Two bottles are in stock, so the third click is the first that goes beyond the limit.
    for (const _ of ['one', 'two', 'one too many']) await add.click()
    await shop.getByText('We only have 2 of Hoshinatsu').first().waitFor()
  },
)

secondVisitJourneyAlsoInFirefox(
  'back, forward and reload restore each page of the shop',
  async ({ servers, page }) => {
    await page.goto(`${servers.site.origin}/shop/`)
    const shop = shopFrame(page)
    await shop.getByText('Browse the shelves').waitFor()
    // The list is opened by the merchant's script, with a text of its own. That text later shows
    // whether a step back restores the whole section and not only its products.
    const params = { title: 'Wine', query_params: { views: ['wine'] }, section_text: 'Our own.' }
    await callShopWidget(
      page,
      `performAction(${JSON.stringify({ action: 'openProducts', params })})`,
    )
    await shop.getByText('Our own.').waitFor()
    // The tile with index 16 is far down the list. The check for more than 1000 px below makes
    // sure that a return to the top can't pass for a restored position.
    await productNames(shop).nth(16).scrollIntoViewIfNeeded()
    const currentPosition = () => page.evaluate(() => scrollY)
    const position = await currentPosition()
    expect(position).toBeGreaterThan(1000)
    const name = await productNames(shop).nth(16).textContent()
    await productNames(shop).nth(16).click()
    // The shop begins right below the merchant's own header, which is 72 pixels high.
    await expect.poll(() => page.evaluate(getTopOfShop)).toBe(72)
    const option = shop.locator('.option-tabs button').last()
    const chosen = await option.textContent()
    await option.click()
    await expect.poll(() => shop.locator('.option-tabs .chosen').textContent()).toBe(chosen)
    // The choice has to be in the address, because the reload at the end can restore it only from
    // what outlives the page.
    await expect.poll(() => getQuery(page)).toMatch(/^\?product-id=.*&option-id=/)

    // One step is enough to reach the list again, so choosing an option changes the address
    // without adding a history entry.
    await page.goBack()
    await expect.poll(currentPosition).toBe(position)
    await productNames(shop).nth(16).waitFor()
    // The wait for the tile has shown that the list is back, so the text must be there by now, and
    // only once.
    expect(await shop.getByText('Our own.').count()).toBe(1)
    await page.goForward()
    await expect.poll(() => title(shop).textContent()).toBe(name)
    await page.reload()
    await expect.poll(() => shop.locator('.option-tabs .chosen').textContent()).toBe(chosen)
  },
)

secondVisitJourney(
  'a link opens a search in the shop, and the shop keeps the other parts of the address',
  async ({ servers, page }) => {
    // In the query, `+` is a space, `%26` is "&" and `%25` is "%", so the search is for "Ben &
    // 100%". `utm` and `#top` belong to the merchant and have to survive.
    const address = `${servers.site.origin}/shop/?utm=may&pm-query=Ben+%26+100%25#top`
    await page.goto(address)
    const shop = shopFrame(page)
    await expect.poll(() => getBreadcrumbs(shop)).toBe('Home > Ben & 100%')
    await shop.getByText('No products to show').waitFor()
    expect(await shop.locator('#search-box-input').inputValue()).toBe('Ben & 100%')
    const historyLength = () => page.evaluate(() => history.length)
    const before = await historyLength()
    // Opening the link must not rewrite the address, not even into another encoding of the same
    // search.
    expect(page.url()).toBe(address)

    await callShopWidget(page, `showProducts({ text: 'maison & 12%', views: ['wine'] })`)
    await expect.poll(() => getBreadcrumbs(shop)).toBe('Home > Maison & 12%')
    // The new search replaces `pm-query` in its place and adds `category`, while `utm` stays in
    // front.
    await expect.poll(() => getQuery(page)).toBe('?utm=may&pm-query=maison+%26+12%25&category=wine')
    expect(await historyLength()).toBe(before + 1)

    // An anchor on the merchant's page adds a history entry, but doesn't change the shop.
    await page.evaluate(() => {
      location.hash = 'hours'
    })
    // The first step back only undoes the anchor, and the second one undoes the search.
    await page.goBack()
    await page.goBack()
    await expect.poll(() => getBreadcrumbs(shop)).toBe('Home > Ben & 100%')
    await page.goForward()
    await expect.poll(() => getBreadcrumbs(shop)).toBe('Home > Maison & 12%')
    // The search and the anchor each added one entry. Going back and forward must not add more.
    expect(await historyLength()).toBe(before + 2)
  },
)

secondVisitJourney(
  'a shopper can share the address of a list of products, or of a product in it',
  async ({ servers, page }) => {
    await page.goto(`${servers.site.origin}/shop/`)
    const shop = shopFrame(page)
    const reopenLink = async () => {
      const link = page.url()
      // By way of an empty page, the link starts a new document. What the list shows afterwards
      // can't come from variables of the former page.
      await page.goto('about:blank')
      await page.goto(link)
    }
    await shop.getByRole('button', { name: 'Show all' }).first().click()
    // The address carries the list's title, since the reopened page has to show it in the
    // breadcrumbs again.
    await expect.poll(() => getQuery(page)).toContain('title=Staff+picks')
    await expect.poll(() => getBreadcrumbs(shop)).toBe('Home > Staff Picks')
    const name = await productNames(shop).first().textContent()
    await reopenLink()
    await expect.poll(() => getBreadcrumbs(shop)).toBe('Home > Staff Picks')
    expect(await productNames(shop).first().textContent()).toBe(name)

    await productNames(shop).first().click()
    await expect.poll(() => getQuery(page)).toMatch(/^\?product-id=/)
    await reopenLink()
    await expect.poll(() => title(shop).textContent()).toBe(name)
  },
)

secondVisitJourney(
  'the next page of a list keeps its order and its breadcrumbs',
  async ({ servers, page }) => {
    // Each `country` parameter becomes an entry of its own in the breadcrumbs. Four of them also
    // make the path long enough for the check at a phone's width below.
    await page.goto(
      `${servers.site.origin}/shop/?category=wine&country=France&country=Italy&country=Spain&country=United+States&products-order=price+desc`,
    )
    const shop = shopFrame(page)
    await expect
      .poll(() => getBreadcrumbs(shop))
      .toBe('Home > Wine > France > Italy > Spain > United States')
    const next = shop.getByRole('button', { name: 'Next', exact: true })
    // Scrolls first, so that the click doesn't have to. Otherwise the position measured here would
    // differ from the one that the shopper leaves.
    await next.scrollIntoViewIfNeeded()
    const currentPosition = () => page.evaluate(() => scrollY)
    const position = await currentPosition()
    await next.click()
    await shop.getByText('No more products').waitFor()
    // The next page has to start at the shop's top, right below the header, and not at the height
    // of the button.
    await expect.poll(() => page.evaluate(getTopOfShop)).toBe(72)
    expect(await getBreadcrumbs(shop)).toBe('Home > Wine > France > Italy > Spain > United States')
    // The script that stores the age check was added to the first page only. The new tab is in the
    // same browser context and shares its `localStorage`, so the check doesn't show there either.
    const newTab = await page.context().newPage()
    await newTab.goto(page.url())
    await shopFrame(newTab).getByRole('button', { name: 'Sort By Price: High to Low' }).waitFor()
    const getNames = (where: Shop) => productNames(where).allTextContents()
    // The expected names are read once from the first tab. The new tab is polled until it shows
    // the same products in the same order.
    await expect.poll(() => getNames(shopFrame(newTab))).toEqual(await getNames(shop))
    await newTab.close()
    await page.goBack()
    await expect.poll(currentPosition).toBe(position)
    // On a phone long breadcrumbs don't make the page wider.
    await page.setViewportSize({ width: 360, height: 740 })
    const getWidth = () => shop.locator('html').evaluate(root => root.scrollWidth)
    await expect.poll(getWidth).toBe(360)
    await page.setViewportSize({ width: 1200, height: 800 })
    // Entry 0 is "Home" and entry 1 is "Wine". Going up to "Wine" must drop the four countries, so
    // no checkbox may stay checked.
    await breadcrumbButtons(shop).nth(1).click()
    await expect.poll(() => getBreadcrumbs(shop)).toBe('Home > Wine')
    expect(await shop.getByRole('checkbox', { checked: true }).count()).toBe(0)
  },
)

secondVisitJourney(
  'by keyboard the focus stays near the last action',
  async ({ servers, page }) => {
    await page.goto(`${servers.site.origin}/shop/?category=wine`)
    const shop = shopFrame(page)
    // `press` focuses the button before it sends the key, so `tabTo` then starts from "Spirits".
    await shop.getByRole('button', { name: 'Spirits', exact: true }).first().press('Enter')
    await tabTo(page, 'Bourbon')
    await page.keyboard.press('Escape')
    // Escape closes the list that contains the focus, so the focus has to return to the button
    // that opened it.
    expect(await getFocusedName(page)).toBe('Spirits')

    await productNames(shop).first().press('Enter')
    await title(shop).waitFor()
    // The link that was pressed belongs to the list, which the product replaces. The focus has to
    // move to an element of the new view, or the next Tab would start from the top.
    await expect.poll(() => getFocusedName(page)).toBe('The way here')
    await shop.locator('[data-hook="add-to-cart-button"]').press('Enter')
    // An element with the role `status` is read out by screen readers without taking the focus.
    await shop.getByRole('status').getByText('is in the cart').waitFor()
  },
)

secondVisitJourney(
  'a long menu and its lists do not make the page wider',
  async ({ servers, page }) => {
    // The menu gets ten entries, "All of Kind 0" to "All of Kind 9", each with a list from "Kind
    // 0" to "Kind 9".
    const kinds = Array.from({ length: 10 }, (_, kind) => `Kind ${kind}`)
    const data = kinds.map(title => ({ title: `All of ${title}`, basic_categories: kinds }))
    // The route belongs to the page and also covers requests from its frames. It has to be set
    // before `goto`, as the menu is requested during the load.
    await page.route('**/web_header_categories.json*', route =>
      route.fulfill({ json: { result: 0, data } }),
    )
    await page.goto(`${servers.site.origin}/shop/newport.html`)
    // This entry is near the right edge of the page. Its list must open within the page.
    await page.getByRole('button', { name: 'All of Kind 6' }).click()
    await page.getByRole('button', { name: 'Kind 9', exact: true }).waitFor()
    const getWidths = () => {
      const { scrollWidth, clientWidth } = document.documentElement
      return [scrollWidth, clientWidth]
    }
    // Content that sticks out would make the first number larger, for example 1260 beside 1200.
    expect(await page.evaluate(getWidths)).toEqual([1200, 1200])
  },
)

// Both shops keep their state in the same address: the first uses plain names such as `category`,
// and the second uses names that end in `-2`.
secondVisitJourney('two shops on one page have separate histories', async ({ servers, page }) => {
  await page.goto(
    `${servers.site.origin}/shop/both.html?category=wine&product-id-2=vellorotta-barolo`,
  )
  const providence = page.frameLocator('#providence iframe')
  const newport = page.frameLocator('#newport iframe')
  // Reads both shops each time, so that a step in one that also changes the other fails the test.
  const expectBreadcrumbs = (...breadcrumbs: string[]) =>
    expect
      .poll(async () => [await getBreadcrumbs(providence), await getBreadcrumbs(newport)])
      .toEqual(breadcrumbs)
  await expectBreadcrumbs('Home > Wine', 'Home > Cascina Vellorotta Barolo')
  expect(await providence.getByRole('combobox').count()).toBe(0)

  await productNames(providence).first().click()
  const product = 'Home > Wine > Mas Peyrouvel Provence Rosé'
  await expectBreadcrumbs(product, 'Home > Cascina Vellorotta Barolo')
  await newport.getByRole('button', { name: 'Piedmont' }).first().click()
  await expectBreadcrumbs(product, 'Home > Explore > Piedmont')
  // The reload has to restore both shops at once, and must not add a step to the history.
  await page.reload()
  await expectBreadcrumbs(product, 'Home > Explore > Piedmont')

  // The steps are undone in reverse order, whichever shop they were made in: first the one in
  // `newport`, then the one in `providence`.
  await page.goBack()
  await expectBreadcrumbs(product, 'Home > Cascina Vellorotta Barolo')
  await page.goBack()
  await expectBreadcrumbs('Home > Wine', 'Home > Cascina Vellorotta Barolo')
  await page.goForward()
  await expectBreadcrumbs(product, 'Home > Cascina Vellorotta Barolo')
})

firstVisitJourney(
  'a store’s notification shows once, and does not block the shop',
  async ({ servers, page }) => {
    await page.goto(`${servers.site.origin}/shop/both.html`)
    const shop = page.frameLocator('#providence iframe')
    await shop.getByText('Browse the shelves').waitFor()
    // Not awaited yet, because the check may stay pending while its notification is open. It is
    // awaited below, after a tap has answered the notification.
    const firstCheck = callShopWidget(page, 'checkNotifications()')
    const notification = shop.getByRole('alertdialog')
    await notification.getByText('Ten percent off').waitFor()
    // A second check while the notification is open must not show it twice.
    await callShopWidget(page, 'checkNotifications()')
    // This button is used while the notification is still open, which shows that the shop behind
    // it can be used.
    await shop.getByRole('button', { name: 'Explore All' }).click()
    await expect.poll(() => getBreadcrumbs(shop)).toBe('Home > All Products')
    await notification.getByRole('button', { name: 'Use it now' }).click()
    await shop.getByText('The coupon HARVEST10 was added').first().waitFor()
    await firstCheck
    await callShopWidget(page, 'checkNotifications()')
    // The check before this has ended, so a notification would be there by now and no poll is
    // needed.
    expect(await notification.count()).toBe(0)
  },
)

secondVisitJourney(
  'each part of the shop that failed to load can be retried',
  async ({ servers, page }) => {
    const { faults } = servers.backend
    // The shop's content gets an answer that reports a refusal, and the menu gets a failed
    // request. Both kinds of failure have to end in a button for another try.
    faults.refuse('merchants.__getContainer', { result: 1 })
    faults.break('merchants.getHeaderContainer', 500)
    await page.goto(`${servers.site.origin}/shop/`)
    const shop = shopFrame(page)
    // `exact` is needed, because the name of the menu's button also contains "Try again".
    const tryAgain = shop.getByRole('button', { name: 'Try again', exact: true })
    await tryAgain.waitFor()
    const tryMenuAgain = shop.getByRole('button', { name: 'The menu didn’t load. Try again' })
    await tryMenuAgain.waitFor()
    faults.heal()
    await tryAgain.click()
    await shop.getByText('Browse the shelves').waitFor()
    // The first retry loaded only the content. The menu keeps its own error and its own button
    // until this click.
    await tryMenuAgain.click()
    await shop.getByRole('button', { name: 'Wine', exact: true }).waitFor()

    // The description contains markup, whose tags must not show up as text in the message.
    faults.refuse('merchants.search', { result: 5, description: 'The cellar is <b>flooded</b>.' })
    await page.goto(`${servers.site.origin}/shop/?product-id=vellorotta-barolo`)
    await shop.getByText('The cellar is flooded.').waitFor()
    await shop.getByText('The bottle didn’t load').waitFor()
    faults.heal()
    await tryAgain.click()
    await expect.poll(() => title(shop).textContent()).toBe('Cascina Vellorotta Barolo')

    // After an error, the tapped product still shows the data from the list of related products.
    await productNames(shop).first().waitFor()
    // Set only after the related products have arrived, so that the refusal meets the request of
    // the tap that follows.
    faults.refuse('merchants.search', { result: 5, description: 'The cellar is <b>flooded</b>.' })
    const related = await productNames(shop).first().textContent()
    await productNames(shop).first().click()
    await shop.getByText('The cellar is flooded. You see the bottle as it was').waitFor()
    expect(await title(shop).textContent()).toBe(related)
    faults.heal()
    await tryAgain.click()
    // The title was right even before the retry, so it can't prove success. The button disappears
    // only when the error is gone.
    await tryAgain.waitFor({ state: 'detached' })
  },
)

secondVisitJourney(
  'a shop without a frame does not change the merchant’s page',
  async ({ servers, page }) => {
    await page.goto(`${servers.site.origin}/shop/newport.html?page=visit`)
    // Takes the elements' markup as well as their styles, so that a changed attribute or class in
    // the header would also show.
    const getHeaderStyles = () =>
      page.evaluate(() =>
        [...document.querySelectorAll('header.top :is(a, img)')].map(element => {
          const { font, color, margin, border, letterSpacing } = getComputedStyle(element)
          return [element.outerHTML, font, color, margin, border, letterSpacing]
        }),
      )
    // Measured on the page for visitors, before the shop is opened by the link.
    const before = await getHeaderStyles()
    await page.getByRole('link', { name: 'Shop', exact: true }).click()
    await productNames(page).first().click()
    await title(page).waitFor()
    expect(await getHeaderStyles()).toEqual(before)
    // The description for search engines is plain text.
    const description = page.locator('meta[name="description"]')
    // The text must begin with a letter, digit or underscore and contain no "<" up to its end.
    // "<p>Dry" fails at its first character, and "Dry <b>red</b>" fails at the tag.
    await expect.poll(() => description.getAttribute('content')).toMatch(/^\w[^<]+$/)
    // The page's rules for "article" and "button" don't apply to the shop.
    const getStyles = (selector: string) =>
      page
        .locator(selector)
        .first()
        .evaluate(element => {
          const { padding, textTransform, maxWidth } = getComputedStyle(element)
          return [padding, textTransform, maxWidth]
        })
    // These are the values that CSS gives to an element without any rule for these properties. A
    // rule of the merchant's page that got through would change them.
    expect(await getStyles('.product-view')).toEqual(['0px', 'none', 'none'])
    expect(await getStyles('.product-view .pm-btn')).toEqual(['8px 24px', 'none', 'none'])
    const menu = page.locator('.categories-browser li').first()
    expect(await menu.evaluate(item => getComputedStyle(item).listStyleType)).toBe('none')

    const name = await title(page).textContent()
    const product = page.url()
    await page.getByRole('link', { name: 'Visit us' }).click()
    await page.getByText('Open every day').waitFor()
    await page.goBack()
    await expect.poll(() => title(page).textContent()).toBe(name)
    // The step back has to bring back the product's full address, not only its view.
    expect(page.url()).toBe(product)
    await page.goBack()
    await page.getByText('Browse the shelves').waitFor()
    // A link that was made for another store's page works here, too.
    const elsewhere = product.replace(NEWPORT_ID, PROVIDENCE_ID)
    // The link is opened once from an empty page and once from the shop's first page. `page.url()`
    // is read when the array is built, before the loop goes anywhere.
    for (const address of ['about:blank', page.url()]) {
      await page.goto(address)
      await page.goto(elsewhere)
      await expect.poll(() => title(page).textContent()).toBe(name)
      // The shop has to replace the other store's id in the address with that of its own store.
      expect(page.url()).toBe(product)
    }

    const requests = servers.backend.requests.filter(({ path }) => path !== 'widget_stat.json')
    // A set keeps each key once, so it equals the expected one only if all these requests sent the
    // same key. A request without a key would add `undefined` and fail.
    expect(new Set(requests.map(({ parameters }) => parameters.api_key))).toEqual(
      new Set(['tarrow-finch']),
    )
  },
)

secondVisitJourney(
  'a list of products reports taps to the merchant’s script',
  async ({ servers, page }) => {
    await page.goto(servers.site.origin)
    // The script plays the merchant's part. `heard` is a global variable that collects what the
    // card's callbacks report, in their order, and the test reads it at the end. A tap in `shelf`
    // opens the product in `card` through `onOpenProduct`.
    await page.setContent(`<!doctype html><title>A journal</title><body>
    <div id="shelf" style="height: 900px"></div>
    <div id="second" style="height: 900px"></div><div id="card" style="height: 900px"></div>
    <script src="${servers.widgets.origin}/pellmora-widget-bundle.js"></script>
    <script>
      heard = []
      pellmoraWidgetInit = () => pellmoraWidget.init({ api_key: 'tarrow-finch' })
      addEventListener('PM_pellmoraWidgetReady', () => {
        const { ContainersWidget, ProductCardWidget } = pellmoraWidget
        const store = '64b0c7d1e2f3a4b5c6d7e801'
        const shelf = new ContainersWidget('shelf', { merchant_id: store, container_id: 'reds' })
        new ContainersWidget('second', { merchant_id: store, container_id: 'whites' })
        const card = new ProductCardWidget('card', { show_header: true, disable_location_hash_sync: true })
        shelf.onOpenProduct(({ merchant_id, product_id }) => card.showProduct(merchant_id, product_id))
        card.onPropertyClick(property => heard.push(property.valArray))
        card.onCloseUs(() => heard.push('closed'))
      })
    </script>`)
    // Two lists on one page must not get in each other's way, so the second one has to load too.
    await page.frameLocator('#second iframe').getByText('White wine').first().waitFor()
    const shelf = page.frameLocator('#shelf iframe')
    const card = page.frameLocator('#pellmora-product-card-iframe')
    await shelf.getByRole('button', { name: 'Cascina Vellorotta Barolo', exact: true }).click()
    await expect.poll(() => title(card).last().textContent()).toBe('Cascina Vellorotta Barolo')
    await card.getByRole('button', { name: 'Piedmont' }).click()
    const related = await productNames(card).first().textContent()
    await productNames(card).first().click()
    await expect.poll(() => title(card).last().textContent()).toBe(related)
    // The related products are further down in the card, and the product that opens from there has
    // to start at the top.
    expect(await card.locator('html').evaluate(html => html.scrollTop)).toBe(0)
    await card.getByRole('button', { name: 'Close' }).click()
    // `valArray` is an array, hence the nested one. The tap on the related product adds nothing,
    // so closing the card comes directly after the property.
    await expect.poll(() => page.evaluate('heard')).toEqual([['Piedmont'], 'closed'])
  },
)

secondVisitJourney(
  'a shop that is opened without a merchant’s page also shows which store sells a product',
  async ({ servers, page }) => {
    // No merchant's page surrounds the shop here, so the store and the product both have to come
    // from the part of the address after "#".
    const bottle = `#/widget/${PROVIDENCE_ID}/product/vellorotta-barbera`
    await page.goto(`${servers.widgets.origin}/store_front/${bottle}`)
    await page.getByText('At Tarrow & Finch Providence').waitFor()
    await page.getByText('Based on address: Providence').waitFor()
  },
)
