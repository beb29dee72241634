// @vitest-environment jsdom
import { afterEach, expect, test, vi } from 'vitest'
import { mount, redraw } from '../../view/redraw'
import { InputBirthday } from './input-birthday'

/**
 * Does nothing at first, so the cleanup works even if a test fails before it has mounted anything.
 */
let unmount = () => {}
afterEach(() => unmount())

/**
 * Finds the option by its visible text, since its value may differ. Setting a list's value from a
 * script fires no event, so one is sent by hand.
 */
function fill(title: string, text: string) {
  const list = document.querySelector<HTMLSelectElement>(`[aria-label=${title}]`)!
  list.value = [...list.options].find(option => option.text === text)!.value
  list.dispatchEvent(new Event('input', { bubbles: true }))
}

// There is no redraw between the three steps, so the component must remember each part by itself.
test('a program can fill in the whole birthday at once', () => {
  const onDate = vi.fn()
  unmount = mount(() => <InputBirthday onDate={onDate} />, document.body)
  fill('Month', 'May')
  fill('Day', '31')
  fill('Year', '1988')
  expect(onDate.mock.calls).toEqual([[undefined], [undefined], ['1988-05-31']])
})

test('a birthday is reported only when the chosen date exists', async () => {
  const onDate = vi.fn()
  unmount = mount(() => <InputBirthday date="1988-05-31" onDate={onDate} />, document.body)
  const choose = async (title: string, text: string) => {
    fill(title, text)
    redraw()
    await new Promise(requestAnimationFrame)
  }
  // The steps go from February 31, which doesn't exist, to February 29, 1988, a leap day, and then
  // to 1990, which has none.
  await choose('Month', 'February')
  expect(onDate).toHaveBeenLastCalledWith(undefined)
  await choose('Day', '29')
  expect(onDate).toHaveBeenLastCalledWith('1988-02-29')
  await choose('Year', '1990')
  expect(onDate).toHaveBeenLastCalledWith(undefined)
})
