import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { journey } from './journey'

const test = journey.extend<{ gallery: Page }>({
  gallery: async ({ page, world }, use) => {
    await page.goto(`${world.widgets.origin}/gallery/`)
    await use(page)
  },
})

test('slides move on until the shopper takes over, as high as the one that shows', async ({
  gallery,
}) => {
  const slides = gallery.getByRole('region', { name: 'This week' })
  const shown = () => slides.locator('.pm-active-slide-item').textContent()
  const height = async () => Math.round((await slides.boundingBox())!.height)
  await slides.scrollIntoViewIfNeeded()
  await expect.poll(shown).toContain('Harvest week')
  await expect.poll(height).toBe(120)

  // Under the pointer they keep still, and an arrow ends it for good.
  await slides.hover()
  await slides.getByRole('button', { name: 'Next' }).click()
  await gallery.mouse.move(0, 0)
  await expect.poll(height).toBe(320)
  await gallery.waitForTimeout(3500)
  expect(await shown()).toContain('Six growers pour')
  await gallery.getByText('Last touched: 2', { exact: true }).waitFor()

  // Only the shown one can be reached.
  await slides.getByRole('button', { name: 'Next' }).focus()
  await gallery.keyboard.press('Tab')
  expect(await gallery.evaluate(() => document.activeElement?.textContent)).toBe('Come along')
})
