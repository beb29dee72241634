import type { Frame, Page } from 'playwright-core'
import { expect } from 'vitest'

/** Returns the accessible name of the focused element, on the page or in one of its frames. */
export async function getFocusedName(page: Page): Promise<string> {
  return (await getElementNames(page, 'focused')).join('')
}

/** Presses Tab until the element with this name has the focus. */
export async function tabTo(page: Page, name: string) {
  const exists = async () =>
    (await getElementNames(page, 'a, button, input, textarea, [tabindex]')).some(other =>
      other.startsWith(name),
    )
  await expect.poll(exists, { message: `“${name}” is nowhere` }).toBe(true)
  for (let stops = 0; stops < 60; stops++) {
    if ((await getFocusedName(page)).startsWith(name)) return
    await page.keyboard.press('Tab')
  }
  throw new Error(`Tab never leads to “${name}”`)
}

/** Returns the names of the focused element, or of all that match a selector, on the page and in its frames. */
async function getElementNames(page: Page, selector: 'focused' | (string & {})): Promise<string[]> {
  // A frame whose page is still loading has no elements, and answers with an error.
  const namesInFrame = (frame: Frame) => frame.evaluate(readNamesInFrame, selector).catch(() => [])
  const names = await Promise.all(page.frames().map(namesInFrame))
  return names.flat()
}

/** Runs inside a frame, for `getElementNames`. */
function readNamesInFrame(selector: string): string[] {
  const focused = document.hasFocus() ? [document.activeElement ?? document.body] : []
  const elements = selector === 'focused' ? focused : [...document.querySelectorAll(selector)]
  return elements.map(element => {
    if (element === document.body || element.tagName === 'IFRAME') return ''
    // If another element labels this one, the label's text is its name.
    const label = document.getElementById(element.getAttribute('aria-labelledby') ?? '')
    const { ariaLabel, textContent } = label ?? element
    return element.getAttribute('placeholder') || ariaLabel || textContent?.trim() || ''
  })
}
