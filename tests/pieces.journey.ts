/*
 * Drives small views on the gallery page by mouse, touch and keyboard, and checks what they then
 * show. The extended test loads the gallery before a test's body runs, so each body begins at its
 * first real step. Many checks poll, because the views move or load for a while. A fixed wait
 * stands where nothing may happen, since a poll would pass at once there and prove nothing.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { journey } from './journey'
import { swipe } from './swipe'

/** A test that begins on a page with an example of each small view, like buttons, slides and pop-ups. */
const test = journey.extend<{ page: Page }>({
  page: async ({ page, servers }, use) => {
    await page.goto(`${servers.widgets.origin}/gallery/`)
    await use(page)
  },
})

const getFocusedText = (page: Page) => page.evaluate(() => document.activeElement?.textContent)
const slidesIn = (page: Page) => page.getByRole('region', { name: 'This week' })
/**
 * A slide without text gives an empty string here, which is still a valid answer.
 */
const getCurrentSlideText = (page: Page) =>
  slidesIn(page).locator('.pm-active-slide-item').textContent()

test('slides advance until the shopper uses them, and their box is as high as the current slide', async ({
  page,
}) => {
  // The reload lets the page start with motion allowed, not just switch to it later.
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  await page.reload()
  const slides = slidesIn(page)
  const height = async () => Math.round((await slides.boundingBox())!.height)
  await slides.scrollIntoViewIfNeeded()
  // A link can take the focus only while its slide shows. With the focus on a link, the slides stop.
  const link = slides.getByRole('link', { name: 'See the wines', includeHidden: true })
  // Focusing a link in a hidden slide does nothing, so each poll tries again until the slides have
  // moved on to it.
  const takeFocus = () => link.focus().then(() => getFocusedText(page))
  await expect.poll(takeFocus).toBe('See the wines')
  await expect.poll(height).toBe(120)

  await slides.getByRole('button', { name: 'Next' }).click()
  // The pointer leaves the button, so a resting pointer can't be what keeps the slides still
  // below.
  await page.mouse.move(0, 0)
  await expect.poll(height).toBe(320)
  await page.getByText('Last touched: 2', { exact: true }).waitFor()
  await page.keyboard.press('Tab')
  expect(await getFocusedText(page)).toBe('Come along')
  await page.waitForTimeout(2300)
  expect(await getCurrentSlideText(page)).toContain('Six growers pour')
})

test('slides stand still with reduced motion', async ({ page }) => {
  await page.waitForTimeout(2300)
  expect(await getCurrentSlideText(page)).toBe('')
  await slidesIn(page).getByRole('button', { name: 'Previous' }).click()
  await expect.poll(() => getCurrentSlideText(page)).toContain('Six growers pour')

  // The phone app hides a screen when the shopper opens another one, even while slides on it are moving.
  await slidesIn(page).evaluate(async slides => {
    slides.style.display = 'none'
    // The DOM's own click also works on a hidden button, while a Playwright click would wait for
    // it to show.
    slides.querySelector('button')!.click()
    // The first callback still runs before a paint. The second one shows that a whole frame has
    // passed with the slides hidden.
    await new Promise(done => requestAnimationFrame(() => requestAnimationFrame(done)))
    slides.style.display = ''
  })
  // A slide that begins 600 pixels into the row is in place when the row is scrolled by 600. Both
  // values are 0 while the slides are hidden, so this is asked only afterwards.
  const isShownInPlace = () =>
    slidesIn(page)
      .locator('.pm-active-slide-item')
      .evaluate(slide => (slide as HTMLElement).offsetLeft === slide.parentElement!.scrollLeft)
  await expect.poll(isShownInPlace).toBe(true)
})

test('a swipe moves the slides sideways, and the page up and down', async ({ page }) => {
  const slides = slidesIn(page)
  await slides.scrollIntoViewIfNeeded()
  const swipeSlides = async (by: Parameters<typeof swipe>[2]) => {
    // The box is read anew for each swipe, because scrolling the page moves it.
    const { x, y, width } = (await slides.boundingBox())!
    await swipe(page, { x: x + width / 2, y: y + 60 }, by)
  }
  await swipeSlides({ right: -250 })
  await expect.poll(() => getCurrentSlideText(page)).toContain('Harvest week')
  await page.getByText('Last touched: 1', { exact: true }).waitFor()

  const scrolled = () => page.evaluate(() => scrollY)
  const before = await scrolled()
  await swipeSlides({ down: 200 })
  // A finger that moves down pulls the page up: from 900, scrollY must fall below 800.
  await expect.poll(scrolled).toBeLessThan(before - 100)
  expect(await getCurrentSlideText(page)).toContain('Harvest week')
})

test('an endless list stops after an error until the shopper taps “Try again”', async ({
  page,
}) => {
  const list = page.locator('.gallery-endless')
  const bottles = list.getByRole('listitem')
  await list.scrollIntoViewIfNeeded()
  await expect.poll(() => bottles.count()).toBe(20)
  const scrollToEnd = () => list.evaluate(box => box.scrollTo(0, box.scrollHeight))
  await scrollToEnd()
  await expect.poll(() => bottles.count()).toBe(40)
  await scrollToEnd()
  await list.getByRole('alert').waitFor()
  // The list is still at its end, so a retry without a tap would show up in this time.
  await page.waitForTimeout(500)
  expect(await bottles.count()).toBe(40)
  await list.getByRole('button', { name: 'Try again' }).click()
  await expect.poll(() => bottles.count()).toBe(60)
  // The last load brings only 5 bottles, not 20.
  await scrollToEnd()
  await expect.poll(() => bottles.count()).toBe(65)
})

test('a scrolling row shows an arrow only where it continues', async ({ page }) => {
  const arrow = (name: string) => page.getByRole('button', { name })
  expect(await arrow('Scroll Left').count()).toBe(0)
  await arrow('Scroll Right').press('Enter')
  await arrow('Scroll Right').waitFor({ state: 'detached' })
  // When the focused arrow disappears, the other one gets the focus.
  await expect
    .poll(() => page.evaluate(() => document.activeElement?.getAttribute('aria-label')))
    .toBe('Scroll Left')
})

test('tabs can be used by keyboard', async ({ page }) => {
  await page.getByRole('tab', { name: 'Upcoming' }).focus()
  await page.keyboard.press('ArrowRight')
  // The arrow keys move only the focus. The panel of the first tab stays until Enter.
  await page.keyboard.press('ArrowRight')
  expect(await getFocusedText(page)).toBe('Past')
  await page.getByText('No events are upcoming.').waitFor()
  await page.keyboard.press('Enter')
  await page.getByRole('tabpanel', { name: 'Past' }).getByText('No events are past.').waitFor()
})

test('a quantity explains its lower and upper limit', async ({ page }) => {
  const more = page.getByRole('button', { name: 'Increase Barolo Quantity' })
  const hint = page.locator('.pm-stepper-hint')
  await page.getByRole('button', { name: 'Decrease Barolo Quantity' }).focus()
  await expect.poll(() => hint.textContent()).toContain('trash bin')
  // The page is drawn only once after these four taps. All of them must count.
  await more.evaluate((button: HTMLElement) => {
    // The loop runs once for each of the word's four letters, and no drawing happens between the
    // clicks. The quantity still ends at 3, the stock.
    for (const _ of 'four') button.click()
  })
  await expect.poll(() => hint.textContent()).toBe('We only have 3 units in stock')
  expect(await page.locator('.pm-stepper output').textContent()).toBe('3')
})
