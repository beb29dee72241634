// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { openLayer } from '../../../pieces/layer'
import { Router } from '../../../view/router'
import { phoneScreens } from '../phone-screens'
import { appNavigation, type PhoneStates } from '../phone-states'
import { letPhoneScrollToFields } from './let-phone-scroll-to-fields'
import { nativeShell } from './native-shell-service'

test('the phone itself scrolls to fields that its keyboard would cover', async () => {
  const disableScroll = vi.spyOn(nativeShell(), 'disableKeyboardScroll')
  const states = new Router<PhoneStates>(phoneScreens)
  appNavigation.provide(() => states)
  letPhoneScrollToFields()
  await states.go('paymentForm')
  const form = () => (
    <div tabIndex={-1}>
      <input />
    </div>
  )
  document.body.innerHTML = '<button type="button">Custom</button>'
  document.querySelector('button')!.focus()
  const close = openLayer(form, { className: 'tip' })
  close()
  await states.go('chat')
  await states.go('core.views')
  expect(disableScroll.mock.calls.flat()).toEqual([false, true, false, true])
})
