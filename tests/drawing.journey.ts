/*
 * Opens drawing.html in a browser and checks what still works after its state changes: typed text,
 * a late custom element, a failing component, an unreadable address. Each journey finds things by
 * role, label or text, and waits for the expected result before it goes on.
 */
import { expect } from 'vitest'
import { journey } from './journey'

journey('a typed text stays while the screen below it changes', async ({ page, servers }) => {
  await page.goto(`${servers.site.origin}/drawing.html`)
  const note = page.getByLabel('Your note')
  await note.fill('For Sunday')
  await page.getByRole('button', { name: 'Harbour White' }).click()
  await page.getByRole('button', { name: 'Orchard Rosé' }).click()
  await page.getByRole('heading', { name: 'Orchard Rosé' }).waitFor()

  // The history restores the wine's record, which isn't in the address.
  await page.goBack()
  await page.getByRole('heading', { name: 'Harbour White' }).waitFor()
  await page.goForward()
  await page.getByRole('heading', { name: 'Orchard Rosé' }).waitFor()
  expect(await note.inputValue()).toBe('For Sunday')
})

journey(
  'a custom element that is defined late receives the properties that were set before',
  async ({ page, servers }) => {
    await page.goto(`${servers.site.origin}/drawing.html`)
    await page.getByRole('button', { name: 'Harbour White' }).click()
    await page.getByRole('button', { name: 'Bring the glass' }).click()
    await page.getByRole('button', { name: /sip/i }).click()
    await page.getByText('Sips taken: 1').waitFor()
  },
)

journey('a component that fails leaves the page working', async ({ bugs, page, servers }) => {
  await page.goto(`${servers.site.origin}/drawing.html`)
  await page.getByRole('button', { name: 'Lose the price' }).click()
  // Each poll empties `bugs` with splice(0) while reading it, so the expected error doesn't stay
  // in the list after the poll that finds it.
  await expect.poll(() => bugs.splice(0).join()).toContain('toFixed')
  await page.getByRole('button', { name: 'Raise the price' }).click()
  await page.getByText('$19.00').waitFor()
})

journey('an unknown address opens the first screen', async ({ page, servers }) => {
  // The lone % isn't valid percent-encoding: decodeURIComponent would throw on it. Both the
  // unknown path and this query have to end at the first screen.
  await page.goto(`${servers.site.origin}/drawing.html#/no/such/page?x=%`)
  await page.getByRole('heading', { name: 'Hillside Red' }).waitFor()
})
