// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { mount, redraw } from '../view/redraw'
import { Field, type FieldProps } from './field'

/**
 * The same text as `US_PHONE_PATTERN`, but a separate copy, so a change there has to be made here
 * too.
 */
const PHONE_PATTERN = '1?[-. ]?(\\d{3})[-. ]?(\\d{3})[-. ]?(\\d{4})'

/** Shows a form with one field, and checks the field as if the shopper had tried to send the form. */
async function showValidatedForm(attributes: Partial<FieldProps>) {
  const page = document.createElement('div')
  // Removes what an earlier test has left in the page, so that queries find only this form.
  document.body.replaceChildren(page)
  const view = () => (
    <form>
      <Field aria-label="A field" onValue={() => {}} {...attributes} />
    </form>
  )
  mount(view, page)
  const form = page.querySelector('form')!
  // Fires `invalid` on a field that fails, which marks it as touched; until then its message stays
  // hidden. A valid field gets no such event.
  form.checkValidity()
  // Marking the field as touched draws nothing by itself, so the page is drawn again here.
  redraw()
  await new Promise(requestAnimationFrame)
  return form
}

// The last column is part of the expected message, and an empty text means that the form can be
// sent. "Ring twice" has 10 characters, over the limit of 5, although nobody has typed it.
test.each<[string, Partial<FieldProps>, string]>([
  ['an invalid phone number', { pattern: PHONE_PATTERN, value: 'abc' }, 'Invalid input format'],
  ['a valid phone number', { pattern: PHONE_PATTERN, value: '401 555-0142' }, ''],
  ['a short password', { minLength: 6, value: 'abc' }, 'Please use at least 6 characters'],
  ['a long note', { rows: 3, maxLength: 5, value: 'Ring twice' }, 'do not exceed 5 characters'],
  [
    'a different password',
    { type: 'password', textToRepeat: 'a', value: 'b' },
    'The passwords should match',
  ],
  ['an invalid optional e-mail', { type: 'email', value: 'ada' }, 'enter a valid e-mail'],
  ['an empty optional field', { pattern: PHONE_PATTERN, minLength: 6 }, ''],
  ['no chosen state of the USA', { required: true, options: ['RI'] }, 'This field is required'],
  ['a chosen state of the USA', { required: true, options: ['RI'], value: 'RI' }, ''],
])('the form can be sent only if the field shows no error: %s', async (_, attributes, message) => {
  const form = await showValidatedForm(attributes)
  expect(form.checkValidity()).toBe(!message)
  expect(form.querySelector('.validation-errors')?.textContent ?? '').toContain(message)
})

test('an empty field shows no error while a pop-up covers it', async () => {
  const page = document.createElement('form')
  document.body.replaceChildren(page)
  mount(() => <Field required onValue={() => {}} />, page)
  const fault = () => page.querySelector('.validation-errors')
  const leave = () => page.querySelector('input')!.dispatchEvent(new FocusEvent('blur'))
  page.setAttribute('inert', '')
  leave()
  // Outlasts the 150 ms that the field waits after a blur. It looks for `inert` only when that
  // time is over, so an earlier check would prove nothing.
  await new Promise(resolve => setTimeout(resolve, 200))
  expect(fault()).toBeNull()
  page.removeAttribute('inert')
  leave()
  // Polls, because the message can appear only after the same delay and another drawing.
  await expect.poll(fault).not.toBeNull()
})

test('a field calls the `onInput` and `onBlur` of its props', async () => {
  const onValue = vi.fn()
  const onInput = vi.fn()
  const onBlur = vi.fn()
  // Needs real timers, because it waits for an animation frame that fake ones would hold back.
  const form = await showValidatedForm({ onValue, onInput, onBlur })
  // A blur starts a timer, which must not run after this test has ended.
  vi.useFakeTimers()
  const input = form.querySelector('input')!
  // Set before the event, because the handler reads the text from the element.
  input.value = 'Ada'
  for (const name of ['input', 'blur']) input.dispatchEvent(new Event(name, { bubbles: true }))
  expect(onValue).toHaveBeenCalledWith('Ada')
  expect(onInput).toHaveBeenCalledOnce()
  expect(onBlur).toHaveBeenCalledOnce()
})

test('the letter that makes a text valid is not lost when the field renders again', async () => {
  // Nine digits, so the pattern fails until the tenth is typed.
  let value = '401 555 014'
  // Only stores the text and draws nothing, so any new drawing comes from the field itself.
  const onValue = (text: string) => {
    value = text
  }
  const page = document.createElement('form')
  document.body.replaceChildren(page)
  mount(() => <Field pattern={PHONE_PATTERN} value={value} onValue={onValue} />, page)
  const input = page.querySelector('input')!
  input.value += '2'
  // The message disappears with this letter, which makes the field redraw the page. `onValue` has
  // run by then, so the drawing gets the new text and not the old one.
  input.dispatchEvent(new Event('input', { bubbles: true }))
  // Lets a drawing that waits in a microtask run, since that is what could put the old text back.
  await Promise.resolve()
  expect(input.value).toBe('401 555 0142')
})
