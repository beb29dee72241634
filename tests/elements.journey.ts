/*
 * Checks the shop's custom elements in the pages of a merchant, from their definition to the
 * filled cart. The journeys act as a shopper through Playwright locators, and as the merchant
 * through code that runs in the page and sets properties, moves elements or adds styles. The
 * servers' fault switches hold, refuse or break answers to bring about rare moments. What runs in
 * the page shares no variables with the test, so values pass as arguments, as results or through
 * the page's globals. Screenshots before and after a change show whether styles leaked in either
 * direction.
 */
import type { Locator, Page } from 'playwright-core'
import { expect } from 'vitest'
import { journey } from './journey'

/**
 * The cart is a document of its own in an iframe. Both locators are looked up anew at each use, so
 * the helper also works before the frame exists and after a page change.
 */
const cartLines = (page: Page) => page.frameLocator('#pellmora-cart-iframe').locator('.cart-line')
/**
 * `exact` matters for names given as a string, which must then match in full and in case.
 * Playwright ignores it for a regular expression, so those patterns carry their own anchors.
 */
const button = (place: Page | Locator, name: string | RegExp) =>
  place.getByRole('button', { name, exact: true })

journey(
  'the merchant’s script decides when custom elements start and which option is selected',
  async ({ page, servers }) => {
    await page.goto(servers.site.origin)
    // The header holds plain tags and common class names such as "name" and "options". Styles of
    // the elements that reach beyond them would change its picture, which is compared at the end
    // of this journey.
    await page.setContent(
      '<header><h3 class="name">Ours</h3><button>Go</button> <input> <p class="options">Or not</p></header><main></main><aside></aside>',
    )
    const headerPicture = () => page.locator('header').screenshot()
    const before = await headerPicture()
    await page.evaluate(() => {
      // A name can be defined once per page, and a second define() throws. The merchant takes this
      // name first, so the widget script has to leave it alone and still define the others.
      customElements.define('pm-elements.search-box', class OwnSearch extends HTMLElement {})
      const size = (option_id: string, quantity: number) => ({
        option_id,
        option_params: { size: { quantity, measure: 'ml', unit: 'bottle' } },
      })
      const options = [size('small', 375), size('usual', 750)]
      const calls: string[] = []
      const recordAs = (listener: string) => (event: unknown) =>
        calls.push(`${listener}: ${(event as CustomEvent<{ option_id: string }>).detail.option_id}`)
      const element = document.createElement('pm-elements.product-options-container')
      // The element gets its inputs and listeners before the script defines it.
      Object.assign(element, {
        options,
        selectedOption: options[0],
        // The callback receives the bare detail and not an event. Wrapping it as { detail } lets
        // recordAs read the option from both in the same way.
        optionSelectedCallback: (detail: unknown) => recordAs('function')({ detail }),
      })
      element.addEventListener('optionSelected', recordAs('event'))
      const [main, aside] = document.querySelectorAll('main, aside')
      // This listener should stay silent. The expected calls hold no "parent" entry, so the
      // journey fails if the event bubbles up from the element.
      main!.addEventListener('optionSelected', recordAs('parent'))
      main!.append(element)
      // Later steps run as separate evaluate() calls that can't see this function's variables.
      // Putting these three on the global object lets run('calls') and run('void refuse()') reach
      // them by name.
      Object.assign(globalThis, {
        calls,
        refuse: () => Object.assign(element, { selectedOption: options[0] }),
        move: () => aside!.append(element),
      })
    })
    const run = (name: string) => page.evaluate(name)
    const label = page.locator('.option-label > span')

    await page.addScriptTag({ url: `${servers.widgets.origin}/scripts/widget_elements.js` })
    // `void` turns the result into undefined, so the test gets nothing back from the page. The
    // same holds for refuse() and move(), which would otherwise return an element.
    await run('void document.dispatchEvent(new Event("PM-BootstrapCustomElements"))')
    expect(await run('customElements.get("pm-elements.search-box").name')).toBe('OwnSearch')

    // nth() counts from zero, so this taps the 750 ml option while 375 ml is selected. The
    // callback has to run before the event, and each of them once.
    await page.locator('[aria-label="Product Option"]').nth(1).click()
    await expect.poll(() => label.allTextContents()).toEqual(['750ml', '|Bottle'])
    expect(await run('calls')).toEqual(['function: usual', 'event: usual'])
    // This assigns the very object that the merchant set at the start. The label must still go
    // back from 750ml to 375ml, so an element that compares the new value just with the merchant's
    // last one would miss it.
    await run('void refuse()')
    await expect.poll(() => label.allTextContents()).toEqual(['375ml', '|Bottle'])

    await button(page, 'Hide more options').click()
    // Appending an element that is already in the page takes it out and puts it in again at once.
    // The 50 ms leave time for a delayed clean-up, after which the list of options must still be
    // there and still be collapsed.
    await run('void move()')
    await page.waitForTimeout(50)
    await button(page, 'Show more options').waitFor()
    expect((await headerPicture()).equals(before)).toBe(true)
  },
)

journey(
  'a shopper searches, chooses a size and extras, and fills the cart',
  async ({ page, servers }) => {
    await page.goto(`${servers.site.origin}/elements/`)
    const search = page.getByRole('searchbox')
    await search.fill('delorvaux')
    await page.locator('.search-result').first().waitFor()
    // Holding the answers makes the order certain: the request for the longer text is under way,
    // the arrow key picks a suggestion from the older list, and then the answer arrives. Without
    // the hold, the answer could come before the key.
    const heldSuggestions = servers.backend.faults.holdAnswers('products.searchPreview')
    await search.pressSequentially(' blanc', { delay: 20 })
    await heldSuggestions.waitForRequests()
    await search.press('ArrowDown')
    heldSuggestions.releaseAll()
    // The late answer gets time to reach the list, so that Enter is pressed after it and not
    // before.
    await page.waitForTimeout(300)
    await page.keyboard.press('Enter')

    const product = page.locator('#product')
    await product.getByRole('button', { name: '1.5L, Magnum' }).click()
    await expect.poll(() => product.locator('.price-discount strong').textContent()).toBe('$98.99')
    // The gift wrap adds $4.00 to the price of the chosen size: 98.99 + 4.00 = 102.99.
    await product.getByRole('button', { name: 'Gift wrap' }).click()
    await expect.poll(() => product.locator('.price-discount strong').textContent()).toBe('$102.99')
    await product.locator('[data-hook=touch-area]').click()
    // Index 2 is the third item of the opened list, and the cart line must then contain a 3. The
    // expected array has one entry, so a second cart line would fail too.
    await product.locator('[data-hook=product-option-item]').nth(2).click()
    await product.locator('[aria-label=add-to-cart]').click()
    await expect.poll(() => cartLines(page).allInnerTexts()).toEqual([expect.stringContaining('3')])
    await button(product, /^Added To Cart/).waitFor()

    // The cart keeps its product on the next page, where a tap in a list adds a second product.
    await page.goto(`${servers.site.origin}/elements/?pm-query=prosecco`)
    await button(page.locator('#tiles'), /^Add .* to the cart/)
      .first()
      .click()
    // The total of 5 comes from both pages: 3 of the first product, 1 from the tap on Add and 1
    // more from this tap.
    await button(page.locator('#tiles'), 'Increase Quantity').click()
    await expect.poll(() => cartLines(page).allInnerTexts()).toHaveLength(2)
    await expect.poll(() => page.locator('#in_cart').textContent()).toBe('The cart (5)')
    expect(await product.isVisible()).toBe(false)
  },
)

journey(
  'custom elements work on a page that does not contain the shop',
  async ({ page, servers }) => {
    // The promise works as a gate: its resolve function is kept here, and the route below holds
    // the loader until letLoaderLoad() is called. This gives the test time to look at the page and
    // change it before any widget code runs.
    let letLoaderLoad = () => {}
    const mayLoad = new Promise<void>(resolve => {
      letLoaderLoad = resolve
    })
    await page.route('**/pellmora-widget.js', async route => {
      await mayLoad
      await route.continue()
    })
    // 'commit' returns as soon as the page's answer arrives. Waiting for the load event could
    // block forever, because the held script may delay that event and is released further down.
    await page.goto(`${servers.site.origin}/elements/alone.html`, { waitUntil: 'commit' })
    const form = page.locator('pm-elements\\.form')
    await expect.poll(() => form.textContent()).toBe('')
    // A page builder copies the element, and sets the copy's form id a moment later.
    await form.evaluate(element => {
      // cloneNode() without an argument copies the attributes but not the children, so the copy
      // gets its content by hand. For 50 ms it is a form without an id, and the later attribute
      // change has to be noticed.
      const copy = element.cloneNode() as HTMLElement
      copy.innerHTML = '<p>Ask for a tasting</p>'
      copy.removeAttribute('form-id')
      element.after(copy)
      setTimeout(() => copy.setAttribute('form-id', 'tasting'), 50)
    })
    letLoaderLoad()
    await expect.poll(() => page.getByText('Ask for a tasting').count()).toBe(2)

    await page.getByText('Within the hour').waitFor()
    await page.getByLabel('Phone number').fill('401 555 0142')
    await button(page, 'Notify Me').click()
    await page.getByText("we'll let you know").waitFor()

    // Some sites show a product in a modal dialog. Escape closes only the pop-up in it.
    await page
      .locator('main section:has(pm-elements\\.offer-type-offers-container)')
      .evaluate(section => {
        // Moving the section disconnects and reconnects the elements in it. showModal() then makes
        // the rest of the page inert, so a pop-up that opened outside the dialog couldn't be used.
        const quickView = document.createElement('dialog')
        section.after(quickView)
        quickView.append(section)
        quickView.showModal()
      })
    await button(page, 'Change address').click()
    await page.getByRole('combobox', { name: 'Enter your address' }).click()
    await page.keyboard.press('Escape')
    // A trial click checks that the button can be clicked but doesn't click it, which proves that
    // the dialog is still open. The second Escape closes the dialog, because the tiles behind it
    // are inert until then.
    await button(page, 'Change address').click({ trial: true })
    await page.keyboard.press('Escape')

    const tile = (name: string) => page.getByRole('article', { name })
    await button(tile('Cascina Vellorotta Barolo'), /favorites/).click()
    await page.getByText('Please sign in first.').first().waitFor()
    // The code is a string because pellmoraWidget is a global of the page that TypeScript doesn't
    // know here. The braces keep its two constants out of the page's global scope.
    await page.evaluate(`{
      const { Iframe, hostName } = pellmoraWidget
      Iframe('pellmora-cart-iframe').inject(document.querySelector('main'), hostName + '/widget_mobile/', true)
    }`)
    await button(tile('Cascina Vellorotta Barolo'), /^Add .* to the cart/).click()
    await expect.poll(() => cartLines(page).allInnerTexts()).toEqual([expect.stringContaining('$')])
    await button(tile("Ca' Morellin Prosecco"), /^Add .* to the cart/).click()
    await page.getByText('only hold items from one merchant').first().waitFor()

    // This has to come before the link is followed, and after the taps that could have caused such
    // a request.
    expect(servers.widgets.requests.join()).not.toContain('elements-checkout')
    await page.getByRole('link', { name: "Ca' Morellin Prosecco" }).click()
    await page.waitForURL(/shop\/\?product-id=morellin-prosecco/)
  },
)

/** A site's rules for all buttons, headings and so on. They also apply to our elements. */
const SITE_STYLES = `
  button, h3, input, img { float: left; width: 90%; max-width: 200px; margin: 20px; padding: 20px;
    border: 5px solid red; border-radius: 30px; background: yellow; color: blue; opacity: 0.5;
    font: italic 30px Georgia; text-transform: uppercase; transform: rotate(3deg); }
  button::before, h3::after { content: '!'; }
  span, b, i, small, strong { color: blue; }
`

/**
 * Arguments of evaluate() have to be serialisable, so a picture travels into the page as text that
 * an image can load.
 */
const toDataUrl = (picture: Buffer) => `data:image/png;base64,${picture.toString('base64')}`

/** Runs in the page. Ignores slight differences in colour, which are normal at round corners. */
async function countDifferentPixels(pictures: string[]) {
  const [first, second] = await Promise.all(
    pictures.map(async src => {
      const image = Object.assign(new Image(), { src })
      await image.decode()
      const { width, height } = image
      const drawing = new OffscreenCanvas(width, height).getContext('2d')!
      drawing.drawImage(image, 0, 0)
      return drawing.getImageData(0, 0, width, height).data
    }),
  )
  // The data holds four numbers per pixel (red, green, blue, alpha), so one pixel can add up to
  // four to the result. A channel that goes from 100 to 164 doesn't count, one that goes to 165
  // does.
  return first!.filter((value, index) => Math.abs(value - second![index]!) > 64).length
}

journey(
  'custom elements withstand the page’s style rules and faulty data',
  async ({ page, servers }) => {
    const { faults } = servers.backend
    // These are two kinds of failure: a refusal with a description, which the shopper gets to
    // read, and a plain status 500, for which a general message appears.
    faults.refuse('products.searchPreview', { result: 8, description: 'Closed for stocktaking' })
    faults.break('elementCalls.forms.getForm', 500)
    await page.goto(`${servers.site.origin}/elements/?product-id=delorvaux-brut`)
    const buyBox = page.locator('#product .buy')
    await buyBox.getByText('Based on address').waitFor()
    await buyBox.getByText('Within the hour').waitFor()
    // The row of three sizes is wider than a phone. Only this row scrolls sideways, and not the whole page.
    const desktopSize = page.viewportSize()!
    await page.setViewportSize({ width: 360, height: 740 })
    expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(360)
    await page.setViewportSize(desktopSize)
    const before = await buyBox.screenshot({ animations: 'disabled' })
    await page.addStyleTag({ content: SITE_STYLES })
    const after = await buyBox.screenshot({ animations: 'disabled' })
    expect(await page.evaluate(countDifferentPixels, [before, after].map(toDataUrl))).toBeLessThan(
      20,
    )

    await page.evaluate(() => {
      // The link is 900 px high in a parent of height 0, so it spills far out of its badge unless
      // the badge clips it. The image can't load, and its onerror would set `harm` if the handler
      // survived.
      const cover = '<a href="https://x.example" style="display: block; height: 900px"></a>'
      const markup = `<img src="x:" onerror="harm = true"><b onclick="harm = true">Nice</b><div style="height: 0">${cover}</div>`
      const merchants = (option: object) => [{ merchant_id: 'm', product_options: [option] }]
      // Each record lacks something else: a picture, the stores, the options, or nearly all
      // values, which are null. All four must still give a tile, even after a container whose
      // attribute isn't JSON.
      const records: object[] = [
        {
          id: '1',
          name: markup,
          merchants: merchants({ product_badges: [{ mini_badge_html: markup }] }),
        },
        { id: '2', name: 'No stores' },
        { id: '3', name: 'No options', merchants: [{ merchant_id: 'm', product_options: [] }] },
        { id: '4', name: null, images: null, merchants: null, basic_category: null, views: null },
      ]
      const parent = document.querySelector('#tiles')!
      parent.innerHTML = '<pm-elements.container container="no JSON"></pm-elements.container>'
      for (const product of records)
        parent.append(
          Object.assign(document.createElement('pm-elements.product-item'), { product }),
        )
    })
    const tiles = page.locator('#tiles article')
    await expect.poll(() => tiles.count()).toBe(4)
    expect(await tiles.first().locator('.marks-left b').textContent()).toBe('Nice')
    expect(await page.evaluate('globalThis.harm')).toBeUndefined()
    const link = tiles.first().locator('.marks-left a')
    // elementsFromPoint() returns nothing for a point outside the viewport, so without this scroll
    // the check below could pass for the wrong reason.
    await link.evaluate(link => link.scrollIntoView())
    const isOutsideBadge = await link.evaluate(link => {
      const { left, top } = link.getBoundingClientRect()
      return document.elementsFromPoint(left + 2, top + 50).includes(link)
    })
    expect(isOutsideBadge).toBe(false)

    await page.getByRole('searchbox').fill('bar')
    await page.getByText('Closed for stocktaking').waitFor()
    await page.getByText('An error has occured. Please try again later.').waitFor()
  },
)
