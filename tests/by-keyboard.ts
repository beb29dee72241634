import type { Page } from 'playwright-core'

/** What a screen reader calls the element that has the focus, in whatever frame that is. */
export async function focused(page: Page): Promise<string> {
  const names = await Promise.all(page.frames().map(frame => frame.evaluate(nameOfFocused)))
  return names.join('')
}

/** Goes on with Tab, as somebody without a mouse does. */
export async function tabTo(page: Page, name: string) {
  for (let stops = 0; stops < 60; stops++) {
    if ((await focused(page)).startsWith(name)) return
    await page.keyboard.press('Tab')
  }
  throw new Error(`Tab never leads to “${name}”`)
}

function nameOfFocused(): string {
  const { activeElement } = document
  if (!activeElement || activeElement === document.body || !document.hasFocus()) return ''
  if (activeElement.tagName === 'IFRAME') return ''
  // Some labels read like code, and give way to the element that names the button.
  const named = document.getElementById(activeElement.getAttribute('aria-labelledby') ?? '')
  const { ariaLabel, textContent } = named ?? activeElement
  return activeElement.getAttribute('placeholder') || ariaLabel || textContent?.trim() || ''
}
