import type { Frame, Page } from 'playwright-core'
import { expect } from 'vitest'

/** What a screen reader calls the element that has the focus, in whatever frame that is. */
export async function focused(page: Page): Promise<string> {
  return (await namesIn(page)).join('')
}

/** Goes on with Tab, as somebody without a mouse does. */
export async function tabTo(page: Page, name: string) {
  const isThere = async () =>
    (await namesIn(page, 'a, button, input, textarea, [tabindex]')).some(one =>
      one.startsWith(name),
    )
  await expect.poll(isThere, { message: `“${name}” is nowhere` }).toBe(true)
  for (let stops = 0; stops < 60; stops++) {
    if ((await focused(page)).startsWith(name)) return
    await page.keyboard.press('Tab')
  }
  throw new Error(`Tab never leads to “${name}”`)
}

/** Of these elements, or of the one that has the focus. */
async function namesIn(page: Page, selector?: string): Promise<string[]> {
  // A frame whose page is only now coming has nothing yet that she could be in.
  const ask = (frame: Frame) => frame.evaluate(namesOf, selector).catch(() => [])
  const names = await Promise.all(page.frames().map(ask))
  return names.flat()
}

function namesOf(selector?: string): string[] {
  const focused = document.hasFocus() ? [document.activeElement ?? document.body] : []
  const elements = selector ? [...document.querySelectorAll(selector)] : focused
  return elements.map(element => {
    if (element === document.body || element.tagName === 'IFRAME') return ''
    // Some labels read like code, and give way to the element that names the button.
    const named = document.getElementById(element.getAttribute('aria-labelledby') ?? '')
    const { ariaLabel, textContent } = named ?? element
    return element.getAttribute('placeholder') || ariaLabel || textContent?.trim() || ''
  })
}
