// @vitest-environment jsdom
import '../../../../stand-ins/post-message'
import { expect, test } from 'vitest'
import type { Customer } from '../../../models/customer'
import { customerService } from '../../../shopper/customer-service'
import { Router } from '../../../view/router'
import { appRouter } from '../app-router'
import { orderFlow } from '../order-flow'
import { phoneScreens } from '../phone-screens'
import { ageCheck } from './age-check'

// The dialog has to survive the sign-in and sign-out, although `orderFlow` is running.
test('the age check stays open while another tab signs a shopper in and out', async () => {
  appRouter.provide(() => new Router(phoneScreens))
  orderFlow().start()
  // Not awaited yet: the promise resolves only with the click below, so waiting here would hang
  // the test.
  const answer = ageCheck().confirmAge()
  customerService().customerLoggedIn({ id: 'june' } as Customer, 'cookie')
  customerService().updateCustomer(null)
  const buttons = [...document.querySelectorAll<HTMLElement>('[role="dialog"] button')]
  // If the dialog had closed meanwhile, no button would be found and this line would throw.
  buttons.find(({ textContent }) => textContent === 'Yes')!.click()
  expect(await answer).toBe(true)
})
