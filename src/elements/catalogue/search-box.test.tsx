// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { expect, test } from 'vitest'
import { register } from '../../bridge/remote-function'
import { mount, redraw } from '../../view/redraw'
import { SearchBox } from './search-box'

// Answers in place of the backend with one keyword, named after the text and the store of the
// request. A row's text thus tells which request it comes from.
register('SDK_doJSON', async ({ data }) => {
  const { text, merchant_id } = data as Record<string, string>
  const name = `${text} at ${merchant_id}`
  return { result: 0, data: { keywords: [{ name, params: {} }] } } as never
})

test('the results are those for the current text and the current store', async () => {
  let merchantId = 'Newport'
  mount(() => <SearchBox merchantId={merchantId} />, document.body)
  const field = document.querySelector('input')!
  const row = () => document.querySelector<HTMLElement>('.search-result')
  // Setting `value` from a script fires no event, so the test sends the one that the field listens
  // for.
  const type = (text: string) => {
    field.value = text
    field.dispatchEvent(new Event('input', { bubbles: true }))
  }
  type('port')
  await expect.poll(() => row()?.textContent).toBe('port at Newport')
  merchantId = 'Providence'
  // `merchantId` is a plain variable, which the mounted function reads again on this redraw.
  redraw()
  await expect.poll(() => row()?.textContent).toBe('port at Providence')

  // While a result has the focus, the list doesn't change. The new results show when the focus is back in the
  // field.
  type('porter')
  row()!.focus()
  // Longer than the typing pause of 100 ms, so the new answer has time to arrive and be held back.
  await new Promise(resolve => setTimeout(resolve, 200))
  expect(row()?.textContent).toBe('port at Providence')
  field.focus()
  await expect.poll(() => row()?.textContent).toBe('porter at Providence')
})
