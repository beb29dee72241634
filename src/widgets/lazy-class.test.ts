// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { lazyClass } from './lazy-class'

test('calls to a lazy class run in order once its script has loaded', async () => {
  const shownInOrder: string[] = []
  class Picker {
    shown?: string
    constructor(readonly element: Element) {}
    show(what: string) {
      this.shown = what
      shownInOrder.push(`${this.element.id} shows ${what}`)
    }
  }
  let failures = 3
  const load = async () => {
    if (failures--) throw new Error('lost')
    return Picker
  }
  const errors = vi.spyOn(console, 'error').mockImplementation(() => {})
  document.body.innerHTML = '<main id="picker"></main>'
  // Only `show` is listed, so only `show` can be called early; `shown` stays undefined until the
  // real instance exists.
  const picker = new (lazyClass(load, ['show']))(document.querySelector('main')!)
  void picker.show('stores')
  const done = picker.show('one of them')
  // The shopper tries again.
  await vi.waitFor(() => document.querySelector('button')!.click())
  await done
  expect(shownInOrder).toEqual(['picker shows stores', 'picker shows one of them'])
  // The button to try again must be gone once the class has loaded, and `show` itself writes no
  // text.
  expect(document.body.textContent).toBe('')
  expect(picker.shown).toBe('one of them')
  // `whenLoaded` is fulfilled in the end, so the `catch` in the constructor adds no message of its
  // own.
  expect(errors).toHaveBeenCalledOnce()
})
