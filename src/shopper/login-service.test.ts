// @vitest-environment jsdom
import '../../stand-ins/own-messages'
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { Backend } from '../../stand-ins/backend/backend'
import { PROVIDENCE } from '../../stand-ins/backend/shop/stores'
import { openBackend } from '../../stand-ins/open-backend'
import { ADA } from '../../stand-ins/shoppers'
import { customerService } from './customer-service'
import { loginService } from './login-service'

let backend: Backend
beforeEach(async () => {
  backend = await openBackend()
  await customerService().createUser(ADA, PROVIDENCE)
})
afterEach(() => backend.close())

test('whoever signs out while her cookies are looked up stays out', async () => {
  const held = backend.faults.hold('currentUser')
  const search = loginService().cookieLogin(PROVIDENCE)
  await held.arrived()
  await customerService().logout()
  held.releaseAll()
  expect(await search.catch(() => null)).toBeNull()
  expect(customerService().loggedIn()).toBe(false)
})

test('an answer that gets lost signs nobody out', async () => {
  backend.faults.break('currentUser', 503)
  await expect(loginService().cookieLogin(PROVIDENCE)).rejects.toBeDefined()
  expect(customerService().loggedIn()).toBe(true)
})

test('a new password that the backend does not send is not promised', async () => {
  backend.faults.refuse('sendPassword', { result: 1, description: 'No letters today.' })
  expect(await loginService().forgotPassword(ADA.email, PROVIDENCE)).toBe(false)
  expect(document.querySelector('.toast')?.textContent).toContain('No letters today.')
})
