// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { openLayer } from '../../../pieces/layer'
import { Router } from '../../../view/router'
import { appRouter, type PhoneScreens } from '../app-router'
import { phoneScreens } from '../phone-screens'
import { letPhoneScrollToFields } from './let-phone-scroll-to-fields'
import { nativeShell } from './native-shell-service'

test('the phone itself scrolls to fields that its keyboard would cover', async () => {
  const disableScroll = vi.spyOn(nativeShell(), 'disableKeyboardScroll')
  const router = new Router<PhoneScreens>(phoneScreens)
  appRouter.provide(() => router)
  // Has to follow `appRouter.provide()`, because it adds its listener to the router that it finds
  // at this moment.
  letPhoneScrollToFields()
  await router.go('paymentForm')
  const form = () => (
    <div tabIndex={-1}>
      <input />
    </div>
  )
  // This button lies outside any layer, so focus on it doesn't count as a form.
  document.body.innerHTML = '<button type="button">Custom</button>'
  document.querySelector('button')!.focus()
  const close = openLayer(form, { className: 'tip' })
  close()
  await router.go('chat')
  await router.go('core.views')
  // The form opens (false) and closes (true), then "chat" opens (false) and "core.views" replaces
  // it (true). "paymentForm" and the button cause no call, because the state stays the same.
  expect(disableScroll.mock.calls.flat()).toEqual([false, true, false, true])
})
