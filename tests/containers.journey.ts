/*
 * Checks lists of products, banners and cards, mostly on pages of a site that aren't the shop
 * itself: whether their links lead to the right panel or to the shop, and how they are laid out.
 * Several tests run the same steps on a list inside an iframe and on one drawn straight into the
 * page. Canned answers, faults and flags are set before the page loads, because the widgets ask
 * for their data at the start.
 */
import { expect } from 'vitest'
import { PROVIDENCE_ID } from '../stand-ins/backend/shop/stores'
import { journey, phoneJourney } from './journey'

/**
 * Makes a node for a container's data, whose click runs one action. The type and params given here
 * describe that action, while the node itself is an image of half the width.
 */
const banner = (title: string, type: string, params: object) => ({
  type: 'image',
  params: { title, show_title: true, image_url: '/pictures/banner/bubbles.svg', width: 50 },
  actions: [{ type, params }],
})

journey(
  'products can be opened from a page of the site that does not contain the shop',
  async ({ page, servers }) => {
    const shelf = `${servers.site.origin}/shop/shelf.html`
    await page.addInitScript(() => localStorage.setItem('ageVerified', 'true'))
    await page.goto(shelf)
    await page.getByRole('button', { name: 'Show All' }).first().click()
    await page.waitForURL('**/shop/?products-query=*&title=Staff%20picks')
    const shop = page.frameLocator('#pellmora-store-front-iframe')
    await shop.getByRole('heading', { name: 'Staff Picks' }).waitFor()

    await page.goto(`${shelf}?framed&here`)
    const news = page.frameLocator('#pellmora-notification-iframe')
    const card = page.frameLocator('#pellmora-product-card-iframe')
    await page.locator('#pellmora-notifications-button').click()
    await news.getByRole('button', { name: 'Open Product' }).first().click()
    await card.getByRole('heading', { name: /Barbera/ }).waitFor()
    // The open card is recorded in the address after the hash. A reload therefore opens it again,
    // and closing it restores the earlier address with its query.
    await expect.poll(() => page.url()).toContain('#&product-id=')
    await page.reload()
    await card.getByRole('heading', { name: /Barbera/ }).waitFor()
    await card.getByRole('button', { name: 'Close' }).click()
    await expect.poll(() => page.url()).toBe(`${shelf}?framed&here`)

    // A product's card can't show a list of products.
    await page.goto(`${shelf}?here#&product-id=gullhouse-hazy-ipa`)
    await card.locator('.product-badge-icons button').first().click()
    await page.waitForURL('**/shop/#StoreFrontLocationHash=*local*')
    await page.goto(`${shelf}?here#&product-id=vellorotta-barolo`)
    await card.getByRole('button', { name: 'Piedmont' }).click()
    await page.waitForURL('**/shop/?products-query=*&title=Piedmont')
    await shop.getByRole('heading', { name: 'Piedmont' }).waitFor()

    // A grower's own site has no shop to which these links could lead.
    await page.goto(`${servers.site.origin}/shop/bottle.html`)
    // Waits for the card's content first: count() doesn't wait, and would also give 0 for a card
    // that is still empty.
    await card.getByRole('cell', { name: 'Piedmont' }).waitFor()
    expect(await card.getByRole('button', { name: 'Piedmont' }).count()).toBe(0)

    // On both pages, the site's own code can decide what such a link does.
    await page.addInitScript(() =>
      addEventListener('PM_ProductCardReady', () => {
        // Takes the card from whichever of the two names the page has, so that one script serves
        // both pages.
        const { productCard, productCardWidget } = Object(window).pellmoraWidget
        Object(productCard ?? productCardWidget).onPropertyClick(({ val }: { val: string }) => {
          document.title = val
        })
      }),
    )
    for (const [address, lastWidget] of [
      ['shelf.html?here#&product-id=vellorotta-barolo', 'giftCards'],
      ['bottle.html', 'productCardWidget'],
    ]) {
      await page.goto(`${servers.site.origin}/shop/${address}`)
      await page.waitForFunction(name => name! in Object(window).pellmoraWidget, lastWidget)
      await card.getByRole('button', { name: 'Piedmont' }).click()
      await expect.poll(() => page.title()).toBe('Piedmont')
    }
  },
)

journey(
  'a banner outside the shop opens a panel, and the shop’s products',
  async ({ page, servers }) => {
    const nodes = [
      banner('Give one', 'go_to_page', { state: 'giftCards' }),
      banner('Reds', 'basic_category_page', { basic_category: 'red' }),
    ]
    const data = { type: 'tiles', params: {}, nodes }
    await page.route('**/web_categories.json*', route =>
      route.fulfill({ json: { result: 0, data } }),
    )
    await page.addInitScript(() => localStorage.setItem('ageVerified', 'true'))
    // With "framed" in the query, the banners are in an iframe and are sought there; without it,
    // they are in the page itself. In both cases the panel is a frame of the page.
    for (const [address, banners] of [
      ['/shop/shelf.html?framed', page.frameLocator('#shelf iframe')],
      ['/shop/shelf.html', page],
    ] as const) {
      await page.goto(servers.site.origin + address)
      await banners.getByRole('button', { name: 'Give one' }).click()
      const giftCards = page.frameLocator('#pellmora-gift-cards-iframe')
      await giftCards.getByRole('button', { name: 'Close' }).click()
      await banners.getByRole('button', { name: 'Reds' }).click()
      await page.waitForURL('**/shop/?basic-category=red')
    }
  },
)

journey(
  'banners and buttons that a merchant places beside the shop open its panels',
  async ({ page, servers }) => {
    await page.addInitScript(() => localStorage.setItem('ageVerified', 'true'))
    const cart = page.frameLocator('#pellmora-cart-iframe')
    // The second page has panels, but no shop.
    for (const address of ['/shop/', '/shop/journal.html']) {
      await page.goto(servers.site.origin + address)
      await page.addScriptTag({ url: `${servers.widgets.origin}/scripts/widget_elements.js` })
      await page.evaluate(
        node => {
          const container = { type: 'tiles', params: {}, nodes: [node] }
          const element = document.createElement('pm-elements.container')
          // The data is set as a property before the element joins the page, since an attribute
          // could hold only a string.
          document.querySelector('article')!.append(Object.assign(element, { container }))
        },
        banner('My cart', 'go_to_page', { state: 'cart' }),
      )
      // The panel is still closed, so its text only has to exist, not be visible. This makes sure
      // that the cart has loaded before the click.
      await cart.getByText('The Cart Is Empty').waitFor({ state: 'attached' })
      await page.getByRole('button', { name: 'My cart' }).click()
      await cart.getByRole('button', { name: 'Close' }).click()
    }

    await page.goto(`${servers.site.origin}/shop/`)
    // The call below needs this widget, which may not exist yet when the page has loaded.
    await page.waitForFunction(() => Object(window).pellmoraWidget?.storeFrontWidget)
    await page.evaluate(() => {
      const request = { action: 'goToState', params: { state: 'giftCards' } }
      void Object(window).pellmoraWidget.storeFrontWidget.performAction(request)
    })
    const giftCards = page.frameLocator('#pellmora-gift-cards-iframe')
    await giftCards.getByRole('button', { name: 'Close' }).click()
  },
)

journey('a list of products that failed to load can be retried', async ({ page, servers }) => {
  await page.addInitScript(() => localStorage.setItem('ageVerified', 'true'))
  const { faults } = servers.backend
  for (const [address, shelves] of [
    ['/shop/shelf.html?framed', page.frameLocator('#shelf iframe')],
    ['/shop/shelf.html', page],
  ] as const) {
    // The fault must be set before the page loads, and healed before the retry, or the second
    // attempt would fail too. Each round of the loop sets it anew.
    faults.break('merchants.__getContainer', 503)
    await page.goto(servers.site.origin + address)
    await shelves.getByRole('alert').waitFor()
    faults.heal()
    await shelves.getByRole('button', { name: 'Try again' }).click()
    await shelves.getByRole('heading', { name: 'Staff picks' }).waitFor()
  }
})

journey('two containers of half the width stand side by side', async ({ page, servers }) => {
  const halfWidth = (title: string) => ({
    type: 'tiles',
    params: { title, show_container_title: true, width: 50 },
    nodes: [{ type: 'text', params: { text: 'Two for the price of one', width: 100 } }],
  })
  const data = { type: 'tiles', containers: ['Reds', 'Whites'].map(halfWidth) }
  await page.route('**/web_categories.json*', route => route.fulfill({ json: { result: 0, data } }))
  await page.addInitScript(() => localStorage.setItem('ageVerified', 'true'))
  const titles = page.getByRole('heading', { name: /^(Reds|Whites)$/ })
  const areLevel = async () => {
    const [reds, whites] = await titles.evaluateAll(all =>
      all.map(title => title.getBoundingClientRect().y),
    )
    // With no headings, both values would be undefined and so equal. The wait for the second
    // heading, below, rules that out.
    return reds === whites
  }
  for (const address of [
    `${servers.widgets.origin}/store_front/#/widget/${PROVIDENCE_ID}/containers`,
    `${servers.site.origin}/shop/shelf.html`,
  ]) {
    await page.goto(address)
    await titles.nth(1).waitFor()
    await expect.poll(areLevel).toBe(true)
  }
})

phoneJourney(
  'rows of products do not widen a page that has no margins',
  async ({ page, servers }) => {
    await page.goto(`${servers.site.origin}/shop/shelf.html`)
    await page.addStyleTag({ content: 'main { padding: 0 !important }' })
    const row = page.locator('#shelf .pm-swipe').first()
    const getEdges = () =>
      row.evaluate(element => {
        const { left, right } = element.getBoundingClientRect()
        return [left, right, document.documentElement.scrollWidth]
      })
    // The row fills 0 to 360, and the document is no wider than that. A row that stuck out by 8
    // pixels on the right would give 368 for the last number.
    await expect.poll(getEdges).toEqual([0, 360, 360])
  },
)
