/*
 * Browser journeys for the age gate and the cookie notice, which the widget script shows in frames
 * on a merchant's page. Some open the site's own age-gate page, while others visit the site and
 * then replace the document by markup of their own, which keeps the site's origin. Many checks
 * rest on Playwright's clicks, which succeed only if the target is visible and nothing covers it,
 * so a click on the page shows that it is free and a click in the gate shows that the gate is on
 * top. The journeys about cookies store a confirmed age beforehand, so that no age question gets
 * in the way.
 */
import { expect } from 'vitest'
import { journey, journeyAlsoInFirefox, phoneJourney } from './journey'

/**
 * Two gates on one page share this id, so a test with both has to put the parent element in front
 * of it.
 */
const GATE = '#pellmora-age-verification-iframe'
const GREETING = 'Come in.'

journeyAlsoInFirefox(
  'an adult confirms the age once, and is not asked again after a reload',
  async ({ servers, page }) => {
    await page.goto(`${servers.site.origin}/age-gate.html`)
    const gate = page.frameLocator(GATE)
    await gate.getByText('We sell wine, beer and spirits to adults only.').waitFor()
    const yes = gate.getByText('Yes', { exact: true })
    // The text can be there before the store's colour is, hence the polling. The text may sit in
    // an element inside the button, so the colour is read from the closest button.
    await expect
      .poll(() =>
        yes.evaluate(button => getComputedStyle(button.closest('button')!).backgroundColor),
      )
      .toBe('rgb(47, 74, 60)')
    await yes.click()
    await page.getByText(GREETING).waitFor()
    expect(await page.locator(GATE).count()).toBe(0)

    // Nobody answers after the reload, so the greeting can come only from the remembered answer.
    await page.reload()
    await page.getByText(GREETING).waitFor()
    expect(await page.locator(GATE).count()).toBe(0)
  },
)

// Only the gate in `main` has a callback. The answer is given in the other gate, so the text "Our
// wines" proves that one answer reaches both.
journey('one answer closes both age gates of a page', async ({ servers, page }) => {
  await page.goto(servers.site.origin)
  await page.setContent(`<!doctype html><title>A shop</title><main></main><aside></aside>
    <script src="${servers.widgets.origin}/pellmora-widget-bundle.js"></script>
    <script>
      addEventListener('PM_pellmoraWidgetReady', () => {
        const main = () => document.querySelector('main')
        const open = () => main().append('Our wines')
        new pellmoraWidget.AgeVerification(main(), {}, open).deploy()
        new pellmoraWidget.AgeVerification(document.querySelector('aside'), {}).deploy()
      })
    </script>`)
  await page.frameLocator(`main ${GATE}`).getByText('Are you over 21?').waitFor()
  const other = page.frameLocator(`aside ${GATE}`)
  await other.getByText('Are you over 21?').waitFor()
  // Adding to `innerHTML` parses the whole body again. Both gates are replaced by copies without
  // their listeners, and their frames load anew.
  await page.evaluate(`document.body.innerHTML += 'Free glasses'`)
  // A dispatched event skips the check whether something covers the button, which matters with two
  // gates on one page.
  await other.getByText('Yes', { exact: true }).dispatchEvent('click')
  // `first()` stands for whichever gate is left at the moment, so this wait ends only when both
  // are gone.
  await page.locator(GATE).first().waitFor({ state: 'detached' })
  await page.getByText('Our wines').waitFor()
})

journey(
  'a minor who is sent away cannot enter the shop with the back button',
  async ({ servers, context, page }) => {
    await context.route('**/lemonade', route =>
      route.fulfill({ contentType: 'text/html', body: 'Cloudy lemonade' }),
    )
    // This visit puts an entry behind the gate's page in the history. Going back must land there,
    // at `/`, and not at `/age-gate.html`, so the way out has to replace the gate's entry.
    await page.goto(servers.site.origin)
    await page.goto(`${servers.site.origin}/age-gate.html`)
    await page.frameLocator(GATE).getByText('No', { exact: true }).click()
    await page.getByText('Cloudy lemonade').waitFor()
    await page.goBack()
    expect(new URL(page.url()).pathname).toBe('/')
  },
)

journey.for([
  ['pages', /age_verification|cookie_warning/],
  ['script', /widget_mobile_bundle/],
] as const)(
  'age gate and cookie notice do not block the shop if their %s cannot be loaded',
  async ([, blocked], { servers, context, page }) => {
    await context.route(blocked, route => route.abort())
    await page.goto(`${servers.site.origin}/age-gate.html`)
    // The frame's content is blocked, so the test waits for the element to exist and not for it to
    // be visible.
    await page.locator(GATE).waitFor({ state: 'attached' })
    // `void` keeps the widget object from becoming the result, which Playwright would try to send
    // back to the test.
    await page.evaluate(`void new pellmoraWidget.CookieWarningWidget('cookie-warning', {})`)
    // A trial click does all the checks of a click without clicking, so it fails if a dead frame
    // still covers the page.
    await page.getByText('Ask me again').click({ trial: true })
    expect(await page.locator('#cookie-warning iframe').isVisible()).toBe(false)
  },
)

journey(
  'the age gate loads again after its page failed to load',
  async ({ servers, context, page }) => {
    // The first two requests fail and the third goes through. The test never reloads the page, so
    // the gate itself has to try again more than once.
    await context.route('**/age_verification/', route => route.abort(), { times: 2 })
    await page.goto(`${servers.site.origin}/age-gate.html`)
    await page.frameLocator(GATE).getByText('Yes', { exact: true }).click()
    await page.getByText(GREETING).waitFor()
  },
)

journey(
  'the page behind the age gate cannot be used, and is unchanged afterwards',
  async ({ servers, page }) => {
    await page.goto(servers.site.origin)
    // `readPageState` records the scroll position, the focused element and the tags of `html` and
    // `body` with their attributes, but without children. Focusing the search field scrolls past
    // the 3000 pixel paragraph, so a lost position would show. The state is stored just before the
    // gate is made.
    await page.setContent(`<!doctype html><title>A shop</title>
    <body style="overflow-y: scroll;">
      <div id="gate"></div><p style="height: 3000px"></p><input id="search"><div id="offers"></div>
      <script src="${servers.widgets.origin}/pellmora-widget-bundle.js"></script>
      <script>
        addEventListener('PM_pellmoraWidgetReady', () => {
          search.focus()
          before = readPageState()
          new pellmoraWidget.AgeVerificationWidget('gate', { webId: 'wine/and more' })
        })
        readPageState = () => [
          scrollY,
          document.activeElement.id,
          document.documentElement.cloneNode().outerHTML,
          document.body.cloneNode().outerHTML,
        ]
      </script>`)
    const yes = page.frameLocator(GATE).getByRole('button', { name: 'Yes' })
    await yes.waitFor()
    // This imitates a script of the page that adds an offer and takes the focus while the question
    // is open.
    await page.evaluate(`offers.innerHTML = '<button id="offer">10 % off</button>'; offer.focus()`)
    await page.mouse.wheel(0, -500)
    for (let press = 0; press < 5; press++) {
      // An empty id stands for the body or an element without an id. The ids `offer` and `search`
      // would fail, so the focus must not be on the page's fields before any of the five Tab
      // presses.
      expect(await page.evaluate('document.activeElement.id')).toMatch(/^$|^pellmora/)
      await page.keyboard.press('Tab')
    }
    await yes.click()
    await page.locator(GATE).waitFor({ state: 'detached' })
    // The focus has to be back on the search field, not on the offer that took it meanwhile, and
    // the turn of the wheel must have left no trace.
    expect(await page.evaluate('readPageState()')).toEqual(await page.evaluate('before'))
  },
)

journey(
  'a page whose body was replaced by a copy during the age question scrolls after the answer',
  async ({ servers, page }) => {
    await page.goto(`${servers.site.origin}/age-gate.html`)
    await page.addStyleTag({ content: 'body { min-height: 3000px }' })
    const yes = page.frameLocator(GATE).getByText('Yes', { exact: true })
    await yes.waitFor()
    await page.evaluate(() => {
      // A deep clone copies elements and attributes but no listeners, and the gate's frame in the
      // copy loads again. That is why the test waits for the button a second time.
      document.body = document.body.cloneNode(true) as HTMLElement
    })
    const scrollDown = async () => {
      await page.mouse.wheel(0, 500)
      return page.evaluate(() => scrollY)
    }
    await yes.waitFor()
    expect(await scrollDown()).toBe(0)
    await yes.click()
    await page.locator(GATE).waitFor({ state: 'detached' })
    // Each attempt turns the wheel again, so it does no harm if the first turn comes before the
    // page is free or is read too early.
    await expect.poll(scrollDown).toBeGreaterThan(0)
  },
)

journey(
  'the age gate still covers an open dialog after the page’s script has moved the gate',
  async ({ servers, page }) => {
    await page.goto(`${servers.site.origin}/age-gate.html`)
    const yes = page.frameLocator(GATE).getByText('Yes', { exact: true })
    await yes.waitFor()
    // Moving a frame makes it load again. The modal dialog opened next lies in the browser's top
    // layer, above every z-index, and makes the rest of the page inert, so the gate has to get
    // above it for the click to work.
    await page.evaluate(() => {
      document.querySelector('main')?.append(document.getElementById('age-gate')!)
      document.body.appendChild(document.createElement('dialog')).showModal()
    })
    await yes.click()
    await page.getByText(GREETING).waitFor()
  },
)

journey(
  'an age gate in a hidden part of the page blocks the page only once that part is visible',
  async ({ servers, page }) => {
    await page.goto(servers.site.origin)
    await page.setContent(`<!doctype html><title>A shop</title><button>Buy</button><main hidden></main>
    <script src="${servers.widgets.origin}/pellmora-widget-bundle.js"></script>
    <script>
      addEventListener('PM_pellmoraWidgetReady', () => {
        const element = document.createElement('div')
        new pellmoraWidget.AgeVerificationWidget(element, {})
        document.querySelector('main').append(element)
      })
    </script>`)
    const yes = page.frameLocator(GATE).getByText('Yes', { exact: true })
    // In a hidden part the button can exist but not be visible, so only its presence is awaited.
    await yes.waitFor({ state: 'attached' })
    await page.getByText('Buy').click()
    await page.evaluate(`document.querySelector('main').hidden = false`)
    await yes.click()
    await page.getByText('Buy').click()
  },
)

journey('only the site decides the text of the age gate, not a link', async ({ servers, page }) => {
  // The link carries a question of its own in the fragment, and the gate must still show its usual
  // one.
  const otherQuestion = encodeURIComponent('#/widget/site?age_params={"header":"Free beer?"}')
  await page.goto(
    `${servers.site.origin}/age-gate.html#&AgeVerificationLocationHash=${otherQuestion}`,
  )
  await page.frameLocator(GATE).getByText('Are you over 21?').waitFor()

  const question = JSON.stringify({ header: '100% grown up & over 21?', description: '' })
  // The raw text has a percent sign before a space, which is no valid escape, and an ampersand,
  // which could be taken for the end of the parameter. Both the raw and the encoded form must give
  // the same heading.
  for (const text of [question, encodeURIComponent(question)]) {
    // The two addresses differ only in the fragment, and going from one to the other directly
    // would not load the page again.
    await page.goto('about:blank')
    await page.goto(`${servers.widgets.origin}/age_verification/#/widget/site?age_params=${text}`)
    await page.getByRole('heading', { name: '100% grown up & over 21?' }).waitFor()
  }
})

journey(
  'a shopper whose browser blocks cookies is asked to allow them',
  async ({ servers, context, page }) => {
    await context.addInitScript(() => localStorage.setItem('ageVerified', 'true'))
    const requestsFor = (operation: string) =>
      servers.backend.requests.filter(({ path }) => path.startsWith(`cookie_status/${operation}`))
    // Imitates a browser that blocks cookies until an `enable` request has reached the backend.
    // Only checks of the stages `init` and `verify` are answered here, and other stages go on to
    // the backend.
    await context.route(/cookie_status.check.json.*stage=(init|verify)/, route =>
      route.fulfill({
        json: { result: 0, data: { has_cookies: requestsFor('enable').length > 0 } },
      }),
    )
    await page.goto(`${servers.site.origin}/age-gate.html`)
    const notice = page.frameLocator('#pellmora-cookie-warning-iframe')
    const openWindow = async () => {
      // The wait for the window has to start before the click, or a window that opens fast would
      // be missed.
      const [approval] = await Promise.all([
        context.waitForEvent('page'),
        notice.getByText('Allow cookies', { exact: true }).click(),
      ])
      return approval
    }
    // The shopper closes the window without a tap on its button. The browser still blocks our cookies, and
    // the notice says so.
    await (await openWindow()).close()
    await notice.getByText('Your browser still keeps our cookies away.').waitFor()
    const approval = await openWindow()
    const allow = approval.getByRole('button')
    // The button has the store's colour.
    const color = () => allow.evaluate(button => getComputedStyle(button).backgroundColor)
    await expect.poll(color).toBe('rgb(47, 74, 60)')
    await allow.click()
    await page.locator('#pellmora-cookie-warning-iframe').waitFor({ state: 'detached' })
    // The backend never sees the checks answered above, so the first one it records is the one
    // with the stage `approved`.
    await expect.poll(() => requestsFor('check')[0]?.parameters.stage).toBe('approved')
  },
)

phoneJourney(
  'on a phone, the question about cookies makes room when the shopper scrolls on',
  async ({ servers, page }) => {
    await page.addInitScript(() => localStorage.setItem('ageVerified', 'true'))
    await page.route(/cookie_status.check.json/, route =>
      route.fulfill({ json: { result: 0, data: { has_cookies: false } } }),
    )
    await page.goto(`${servers.site.origin}/shop/`)
    const question = page.locator('#pellmora-cookie-warning-iframe')
    await question.waitFor()
    await expect
      .poll(async () => {
        // Moves between 0 and 50 pixels, so each attempt really scrolls until the notice is gone.
        await page.evaluate(() => scrollTo(0, scrollY ? 0 : 50))
        return question.count()
      })
      .toBe(0)
  },
)
