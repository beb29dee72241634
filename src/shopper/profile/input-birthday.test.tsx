// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { mount, redraw } from '../../view/redraw'
import { InputBirthday } from './input-birthday'

test('a birthday is reported only when the chosen date exists', async () => {
  const onDate = vi.fn()
  mount(() => <InputBirthday date="1988-05-31" onDate={onDate} />, document.body)
  const choose = async (title: string, text: string) => {
    const list = document.querySelector<HTMLSelectElement>(`[aria-label=${title}]`)!
    list.value = [...list.options].find(option => option.text === text)!.value
    list.dispatchEvent(new Event('input', { bubbles: true }))
    redraw()
    await new Promise(requestAnimationFrame)
  }
  await choose('Month', 'February')
  expect(onDate).toHaveBeenLastCalledWith(undefined)
  await choose('Day', '29')
  expect(onDate).toHaveBeenLastCalledWith('1988-02-29')
  await choose('Year', '1990')
  expect(onDate).toHaveBeenLastCalledWith(undefined)
})
