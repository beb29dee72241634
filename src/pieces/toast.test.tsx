// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { openToast } from './toast'

test('Enter closes a toast, unless a link in the toast has the focus', async () => {
  const toast = openToast({ message: 'Please read <a href="/terms">our terms</a>' })
  const press = (selector: string) =>
    document
      .querySelector(selector)!
      .dispatchEvent(
        new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true }),
      )
  await expect.poll(() => document.querySelector('#popup-message a')).not.toBeNull()
  // `dispatchEvent` returns false once a handler has called `preventDefault`, so true means that
  // the link keeps its Enter. The array is filled from left to right, so `isOpen` is read after
  // the key press.
  expect([press('#popup-message a'), toast?.isOpen]).toEqual([true, true])
  expect([press('#popup-message'), toast?.isOpen]).toEqual([false, false])
})
