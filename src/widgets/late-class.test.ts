// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { lateClass } from './late-class'

test('what a page asks of a class that is still coming is done in order, also after a lost script', async () => {
  const heard: string[] = []
  class Picker {
    shown?: string
    constructor(readonly place: Element) {}
    show(what: string) {
      this.shown = what
      heard.push(`${this.place.id} shows ${what}`)
    }
  }
  // The load fails while this counts 3, 2, 1; the fourth call finds 0 and gets the class.
  let lost = 3
  const load = async () => {
    if (lost--) throw new Error('lost')
    return Picker
  }
  const complaint = vi.spyOn(console, 'error').mockImplementation(() => {})
  document.body.innerHTML = '<main id="picker"></main>'
  const picker = new (lateClass(load, ['show']))(document.querySelector('main')!)
  void picker.show('stores')
  // Both calls await the same promise, so they reach the instance in this order, and waiting for
  // the second also covers the first.
  const done = picker.show('one of them')
  // The shopper can ask for it again.
  await vi.waitFor(() => document.querySelector('button')!.click())
  await done
  expect(heard).toEqual(['picker shows stores', 'picker shows one of them'])
  expect(document.body.textContent).toBe('')
  // `shown` isn't in the list of methods: reading it works only because the object now forwards to
  // the real instance.
  expect(picker.shown).toBe('one of them')
  expect(complaint).toHaveBeenCalledOnce()
})
