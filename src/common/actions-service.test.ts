// @vitest-environment jsdom
import { afterAll, beforeEach, expect, test, vi } from 'vitest'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import { channel } from '../bridge/channel'
import * as mainWindow from '../bridge/page/main-window'
import { orvix } from '../client/orvix'
import { BaseActionsService } from './base-actions-service'
import { actionNameOf } from './notification-action'
import { WidgetActionsService } from './widget-actions-service'

/**
 * All tests of this file share this one backend, which is closed after the last of them.
 */
const backend = await startTestBackend()
afterAll(() => backend.close())
// Restoring comes first, because it would also remove the new spy on `console.debug`. That spy
// silences the line that `performAction` logs for each action it finds.
beforeEach(() => {
  vi.restoreAllMocks()
  vi.spyOn(console, 'debug').mockReturnValue()
})

test('each action gets the result of the action before', async () => {
  const actions = new BaseActionsService()
  const openProduct = vi.fn()
  actions.registerAction('openProduct', openProduct)
  // The first step returns a copy of its parameters, but the nested step passes on only its
  // `actions`, so id 1 and "ours" never reach the inner `openProduct`. That one gets id 2 alone,
  // and its result then merges with "theirs" for the last step.
  const lastResult = await actions.performActions([
    { type: 'no_action', params: { id: '1', merchant_id: 'ours' } },
    {
      type: 'perform_nested_actions',
      params: { actions: [{ type: 'product_page', params: { id: '2' } }] },
    },
    { type: 'product_page', params: { merchant_id: 'theirs' } },
  ])
  expect(openProduct.mock.calls.map(([params]) => params)).toEqual([
    { id: '2' },
    { id: '2', merchant_id: 'theirs' },
  ])
  // The mock returns undefined, so `performAction` answers with a copy of the parameters that the
  // mock got.
  expect(lastResult).toEqual({ id: '2', merchant_id: 'theirs' })
})

test('only a failed action stops the actions after it', async () => {
  const error = vi.spyOn(console, 'error').mockReturnValue()
  const actions = new BaseActionsService()
  const openEvent = vi.fn()
  actions.registerAction('openEvent', openEvent)
  actions.registerAction('useCoupon', () => Promise.reject(new Error('No such coupon')))
  // Names are compared with their case, so "Open_Event" matches neither a name nor an alias. It is
  // logged, its parameters are passed on, and "event_page" still runs.
  await actions.performActions([{ type: 'Open_Event' }, { type: 'event_page' }])
  expect(openEvent).toHaveBeenCalledOnce()
  expect(error).toHaveBeenCalledWith('Received unknown action Open_Event, with params {}')
  const chain = actions.performActions([{ type: 'coupon' }, { type: 'event_page' }])
  await expect(chain).rejects.toThrow('No such coupon')
  // Still the one call from the first chain: the rejected coupon has kept the second chain from
  // reaching "event_page".
  expect(openEvent).toHaveBeenCalledOnce()
})

test('a widget sends only its own actions to the merchant’s page, and those of that page', async () => {
  // A real widget is in a frame.
  vi.spyOn(mainWindow, 'isOurOutermostWindow').mockReturnValue(false)
  // Replaces the sending, so that the test can count the messages and nothing leaves this window.
  const post = vi.spyOn(channel(), 'post').mockReturnValue()
  const log = vi.spyOn(console, 'log').mockReturnValue()
  const actions = new WidgetActionsService('Events')
  actions.registerAction('openURL', ({ url }) => ({ opened: url }))

  // "url" is an alias of `openURL`. Because the function returns an object, that object is the
  // result, not a copy of the parameters.
  expect(await actions.performAction('url', { url: 'a' })).toEqual({ opened: 'a' })
  expect(await actions.performReceivedAction('url', { url: 'b' })).toEqual({ opened: 'b' })
  // A step nested in a received action counts as received, too. This widget has no `openProduct`,
  // so the step must end in the log: sent back, it could travel between the two windows forever.
  await actions.performReceivedAction('perform_nested_actions', {
    actions: [{ type: 'product_page' }],
  })
  expect(post).not.toHaveBeenCalled()
  expect(log).toHaveBeenCalledWith('This window doesn’t perform the action openProduct')

  // The merchant's code may pass each action on to the widget from which it came.
  for (const name of ['go_to_page', 'goToState'])
    await actions.performReceivedAction(name, { state: 'home' })
  // The third argument names the widget for which the action is performed, and the request goes
  // out under that name instead of "Events".
  await actions.performAction('go_to_page', { state: 'home' }, 'Notifications')
  const sent = { inner_data: { action: 'goToState', params: { state: 'home' } } }
  // Three calls lead to two messages. Both names in the loop stand for `goToState` with equal
  // parameters, and the second one received isn't sent again.
  expect(post.mock.calls.map(([name, data]) => [name, data])).toEqual([
    ['Events_performAction_request', expect.objectContaining(sent)],
    ['Notifications_performAction_request', expect.objectContaining(sent)],
  ])
})

test('other companies’ scripts can replace actions and add their own', async () => {
  const performed: unknown[] = []
  // `openProduct` replaces an inherited method, while `openRecipe` is new and can't be found by
  // name until `defineAction` has added it to the instance's list.
  class OwnActions extends WidgetActionsService {
    openProduct({ id }: { id: string }) {
      performed.push(id)
    }
    openRecipe({ id }: { id: string }) {
      performed.push(id)
    }
  }
  const actions = new OwnActions('Events')
  actions.defineAction('openRecipe', 'Open Recipe', ['recipe'])
  await actions.performActions([
    { type: 'product_page', params: { id: 'barolo' } },
    { type: 'recipe', params: { id: 'risotto' } },
  ])
  expect(performed).toEqual(['barolo', 'risotto'])
  const names = (service: BaseActionsService) => service.getAllActions().map(({ name }) => name)
  // Each service copies the table of actions when it is created, so the added action is last in
  // this instance's list and missing from that of a new service.
  expect(names(actions)).toEqual([...names(new BaseActionsService()), 'openRecipe'])
})

test('the callback of a notification’s button contains the name of an action', () => {
  // The action's name follows a prefix and a dot, and may be an alias: "store.open_product" gives
  // `openProduct`. An unknown name gives undefined, and so does a known one without a prefix.
  const callbacks = ['push.useCoupon', 'store.open_product', 'push.alert', 'useCoupon']
  const named = callbacks.map(callback => actionNameOf({ callback }))
  expect(named).toEqual(['useCoupon', 'openProduct', undefined, undefined])
  expect(actionNameOf({})).toBeUndefined()
})

test.each([
  'https://elsewhere.example/collect',
  '//elsewhere.example/collect',
  '../../admin.json',
  'users/..\\..\\admin.json',
  'users/%2e%2e/%2e%2e/admin.json',
  'users.json?next=https://elsewhere.example',
])('what the shopper filled in is not sent to %s', async endpoint_url => {
  // This spy only watches, and real requests would still go out. The rejection alone would prove
  // little, because a request that was sent and then failed could reject as well.
  const send = vi.spyOn(orvix(), '_performAjaxCall')
  const actions = new BaseActionsService()
  // Without an implementation, a message about the failure would end in `handleUnsupported`, which
  // writes to the console.
  actions.registerAction('showMessage', () => {})
  const post_data = { email: { type: 'constant', value: 'ann@example.com' } }
  const refused = actions.performAction('post_to_url', { endpoint_url, post_data })
  await expect(refused).rejects.toThrow('Failed posting the request')
  expect(send).not.toHaveBeenCalled()
})

test('the action after a form gets parts of the backend’s answer', async () => {
  // The field `email` below has the type "selector", so its text is read from this input when the
  // form is sent.
  document.body.innerHTML = '<input id="email" value="ann@example.com">'
  const signUp = {
    endpoint_url: 'users/customer/sign_up_availability.json',
    post_data: {
      email: { type: 'selector', value: '#email' },
      list: { type: 'constant', value: 'news' },
      other: { type: 'script', value: 'alert(1)' },
      age: null,
      town: undefined,
    },
    transform_success: {
      note: 'Free: {{ response_data.sign_up_availability }}{{response_data.no.such}}{{alert(1)}}.',
      count: 3,
    },
  }
  const actions = new BaseActionsService()
  const output = await actions.performAction('post_to_url', signUp)
  // The parameters stay in the result, and the transformed values are added. In `note`, the first
  // placeholder becomes "true", while the missing path and the one that isn't `response_data`
  // become empty, which leaves "Free: true.". The number 3 isn't a text and passes unchanged.
  expect(output).toEqual({ ...signUp, note: 'Free: true.', count: 3 })
  const { parameters } = backend.requests.at(-1)!
  expect(parameters).toMatchObject({ email: 'ann@example.com', list: 'news' })
  // A field of an unknown type is left out, and the null and undefined entries don't stop the form
  // from being sent.
  expect(parameters).not.toHaveProperty('other')

  backend.faults.answerWith('signUpAvailability', { result: 0 })
  // A placeholder for the whole answer, without a path, becomes empty here.
  const bare = { ...signUp, transform_success: { note: 'Thank you{{response_data}}!' } }
  const thanked = await actions.performAction('post_to_url', bare)
  expect(thanked).toMatchObject({ note: 'Thank you!' })

  const showMessage = vi.fn()
  actions.registerAction('showMessage', showMessage)
  // A refusal with a description shows the shopper exactly that text, while the error adds a
  // prefix to it. The broken answer further down has no description, so general words take its
  // place.
  backend.faults.refuse('signUpAvailability', { result: 4, description: 'No such list' })
  const refused = actions.performAction('post_to_url', signUp)
  await expect(refused).rejects.toThrow('Failed posting the request: No such list')
  backend.faults.break('signUpAvailability', 502)
  const lost = actions.performAction('post_to_url', signUp)
  // `toThrow` with a string accepts any message that contains it, so the full sentence is compared
  // only in the calls of `showMessage`.
  await expect(lost).rejects.toThrow('Failed posting the request: Something bad happened')
  expect(showMessage.mock.calls.map(([params]) => params)).toEqual([
    { type: 'error', message: 'No such list' },
    { type: 'error', message: 'Something bad happened, please try again.' },
  ])
})
