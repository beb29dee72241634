// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { call, register } from '../../bridge/remote-function'
import type { BackendRequest } from '../../bridge/remote-functions'
import { inBackground } from '../../tools/in-background'
import { mount } from '../../view/redraw'
import { MerchantDefinedForm } from './merchant-form'

/**
 * The second field has no `id`, so the form leaves it out, and the test later expects one input,
 * not two. `requires_logged_in_customer` brings up the sign-in notice first.
 */
const FORM = {
  title: 'A place in our cellar',
  requires_logged_in_customer: true,
  template: { fields: [{ id: 'bottles', label: 'Bottles', required: true }, { label: 'No id' }] },
}
const submit = vi.fn((_: unknown): object => ({ result: 0, data: { id: 7 } }))
// Answers in place of the backend, chosen by the end of the URL. It has to be registered before
// the form mounts, because mounting starts the requests.
register('SDK_doJSON', async ({ url, data }: BackendRequest) => {
  if (url.endsWith('template.json')) return { result: 0, data: FORM } as never
  return (url.endsWith('submission.json') ? submit(data) : { result: 3 }) as never
})
register('Customer_getCustomer', async () => null)

const find = <Found extends HTMLElement>(css: string) => document.querySelector<Found>(css)

test('a shopper can send a form for customers after the sign-in', async () => {
  // Set before mounting, because the notice shows its login button only if a panel exists.
  const panel = { opened: false, open: vi.fn(), close: vi.fn(), toggle: vi.fn() }
  pellmoraWidget.customerProfileContainer = panel
  mount(() => <MerchantDefinedForm formId="cellar" />, document.body)
  await expect.poll(() => find('[data-hook=login]')).not.toBeNull()
  find('[data-hook=login]')!.click()
  expect(panel.open).toHaveBeenCalledOnce()

  inBackground(call('Customer_CustomerChanged', { id: 'june' } as never))
  await expect.poll(() => document.querySelectorAll('input').length).toBe(1)
  expect(panel.close).toHaveBeenCalledOnce()

  const button = () => find<HTMLButtonElement>('[type=submit]')!
  expect(button().disabled).toBe(true)
  // Setting `value` from a script fires no event, so the `input` event is sent by hand. The form
  // stores an answer only in its `onInput`.
  const answer = (text: string) => {
    find<HTMLInputElement>('input')!.value = text
    find('input')!.dispatchEvent(new Event('input', { bubbles: true }))
  }
  answer('2 for my sister')
  await expect.poll(() => button().disabled).toBe(false)
  // The next shopper doesn't see this answer.
  inBackground(call('Customer_CustomerChanged', { id: 'ada' } as never))
  await expect.poll(() => find<HTMLInputElement>('input')?.value).toBe('')
  answer('3')
  await expect.poll(() => button().disabled).toBe(false)
  // Only the next call fails. The form keeps the answer '3' after the error, so the second click
  // sends it again, gets the default reply and shows number 7.
  submit.mockReturnValueOnce({ result: 8, description: 'No room left' })
  button().click()
  await expect.poll(() => find('form')?.textContent).toContain('No room left')
  button().click()
  await expect.poll(() => document.body.textContent).toContain('Submission #7')
  expect(submit).toHaveBeenLastCalledWith({ data: { bottles: '3' } })

  // A form that is added later knows that the shopper has signed in.
  const below = document.createElement('div')
  mount(() => <MerchantDefinedForm formId="later" />, below)
  await expect.poll(() => below.querySelector('input')).not.toBeNull()
})
