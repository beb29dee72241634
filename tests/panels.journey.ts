/*
 * Drives real browser pages that embed the account panel and its buttons, and checks how an open
 * panel shares focus, scrolling and clicks with the page around it. The `journey` fixture hands
 * over the browser page and the running servers, and the tests load their pages from the site
 * server. A click with `trial: true` performs only the checks that precede a click, so it shows
 * that an element is visible and uncovered without pressing it.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { journey } from './journey'

const PROFILE = '#pellmora-customer-profile-iframe'
/**
 * While the focus is inside a frame, the outer document reports the iframe element as the active
 * one. The iframe's ID therefore means that the focus is somewhere in the panel.
 */
const getFocusedId = (page: Page) => page.evaluate('document.activeElement.id')

journey.for([360, 1200])(
  'at %i px the account opens over the page, which keeps its scroll position',
  async (width, { servers, page }) => {
    await page.setViewportSize({ width, height: 700 })
    await page.goto(`${servers.site.origin}/panels.html`)
    const frame = page.frameLocator(PROFILE)
    const email = frame.getByText('Continue with Email')
    // The panel is still closed here, so the test waits for its content to exist and not to be
    // visible. Otherwise the Tab presses could run before the frame has anything to focus.
    await email.waitFor({ state: 'attached' })

    // Tab doesn't reach a closed panel.
    for (let press = 0; press < 15; press++) {
      await page.keyboard.press('Tab')
      expect(await getFocusedId(page)).not.toMatch(/iframe|container/)
    }
    await page.getByRole('button', { name: 'Profile', exact: true }).focus()
    await page.mouse.wheel(0, 300)
    // The wheel call returns before the page has finished scrolling, so the position has to be
    // polled.
    await expect.poll(() => page.evaluate('scrollY')).toBe(300)
    await page.keyboard.press('Enter')
    await email.click({ trial: true })
    expect(await getFocusedId(page)).toBe('pellmora-customer-profile-iframe')
    // At 360 px the panel fills the width and starts at x = 0. At 1200 px it is 400 px wide and
    // starts at x = 800.
    const panel = { width: Math.min(width, 400), height: 700 }
    await expect
      .poll(() => page.locator(PROFILE).boundingBox())
      .toEqual({ x: width - panel.width, y: 0, ...panel })
    // Tab stays within an open panel: after its last element it starts again.
    const first = frame.getByRole('button', { name: 'Back' })
    // A frame's document keeps its own active element when the focus moves to the outer page, so
    // `hasFocus()` has to hold as well.
    const isFirst = () => first.evaluate(button => button.matches(':focus') && document.hasFocus())
    // Reaching the first button twice takes a complete round. The limit of 60 presses ends the
    // test if the focus never gets there.
    for (let rounds = 0, press = 0; rounds < 2; press++) {
      expect(press).toBeLessThan(60)
      await page.keyboard.press('Tab')
      const isInside = `document.activeElement.closest('[role="dialog"]') !== null`
      expect(await page.evaluate(isInside)).toBe(true)
      if (await isFirst()) rounds++
    }

    if (width < 768) await frame.getByRole('button', { name: 'Close' }).click()
    else {
      // At 1200 px this point lies beside the panel, over the page. The wheel must not move the
      // page there, which the check for 300 below confirms after the click has closed the panel.
      await page.mouse.move(10, 100)
      await page.mouse.wheel(0, 300)
      await page.mouse.click(10, 100)
    }
    await expect.poll(() => getFocusedId(page)).toBe('pellmora-customer-profile-button')
    expect(await page.evaluate('scrollY')).toBe(300)
    // Each attempt turns the wheel again, because a single turn could come before the page scrolls
    // again.
    const scroll = () => page.mouse.wheel(0, 100).then(() => page.evaluate('scrollY'))
    await expect.poll(scroll).toBeGreaterThan(300)
  },
)

journey(
  'a dialog of the merchant’s page keeps the focus beside an open panel',
  async ({ servers, page }) => {
    await page.goto(`${servers.site.origin}/panels.html`)
    await page.frameLocator(PROFILE).getByText('Continue with Email').waitFor({ state: 'attached' })
    await page.getByRole('button', { name: 'Profile', exact: true }).click()
    // The merchant's own chat. Its text field takes the focus back from all other elements.
    await page.evaluate(`{
    const chat = document.createElement('div')
    document.body.append(chat)
    chat.attachShadow({ mode: 'open' }).innerHTML =
      '<input aria-label="Ask" style="position: fixed; top: 0; left: 0; z-index: 2147483647">'
    const field = chat.shadowRoot.firstChild
    document.addEventListener('focusin', ({ target }) => target !== chat && field.focus())
    field.focus()
  }`)
    const field = page.getByLabel('Ask')
    // The keys go to whatever has the focus, so the whole question arrives only if the panel
    // leaves the focus in the chat.
    await page.keyboard.type('Is it cold?')
    expect(await field.inputValue()).toBe('Is it cold?')
  },
)

journey(
  'on a phone a panel can be closed although its page never loads',
  async ({ servers, context, page }) => {
    await page.setViewportSize({ width: 360, height: 700 })
    // The handler neither continues nor aborts the request, so the panel's page stays pending
    // instead of failing.
    await context.route('**/customer_profile/**', () => {})
    await page.goto(`${servers.site.origin}/panels.html`)
    await page.locator('#pellmora-customer-profile-button').click()
    // A page locator doesn't look into frames, so this button belongs to the outer page and works
    // without the panel's content.
    await page.getByRole('button', { name: 'Close' }).click()
    await page.getByText('Where is my parcel?').click({ trial: true })
  },
)

journey('panels work on a site that blocks our style sheets', async ({ servers, page }) => {
  await page.goto(servers.site.origin)
  const text = await page.evaluate<string>(`fetch('panels.html').then(answer => answer.text())`)
  // This policy refuses inline styles and style sheets from other origins. It goes first in the
  // head because a policy in a meta element doesn't apply to what precedes it.
  const policy = `<meta http-equiv="Content-Security-Policy" content="style-src 'self'">`
  await page.setContent(text.replace('<head>', `<head>${policy}`))
  await page.getByRole('button', { name: 'Profile', exact: true }).click()
  const frame = page.frameLocator(PROFILE)
  await frame.getByText('Continue with Email').click({ trial: true })
  await frame.getByRole('button', { name: 'Close' }).click()
  await page.getByText('Where is my parcel?').click({ trial: true })
})

journey('a button can be dragged aside, also over frames', async ({ servers, page }) => {
  await page.goto(`${servers.site.origin}/account.html`)
  await page.locator('#pellmora-events-iframe').waitFor()
  await page.evaluate(`new pellmoraWidget.BuyButton(document.body).setText('Ask us')`)
  const button = page.getByRole('button', { name: 'Ask us' })
  await button.hover()
  await page.mouse.down()
  const frame = (await page.locator('#pellmora-events-iframe').boundingBox())!
  const [x, y] = [Math.round(frame.x + 200), Math.round(frame.y + 200)]
  // Intermediate steps make this a drag that ends over the frame, where the outer page would
  // normally get no pointer events.
  await page.mouse.move(x, y, { steps: 3 })
  await page.mouse.up()
  // The button must not follow the pointer after the release: its centre is compared with `x`, not
  // with `x + 200`.
  await page.mouse.move(x + 200, y)
  const { x: left, width } = (await button.boundingBox())!
  expect(left + width / 2).toBeCloseTo(x, 0)
})
