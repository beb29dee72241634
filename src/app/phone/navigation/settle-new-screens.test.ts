// @vitest-environment jsdom
import { setFlagsFromString } from 'node:v8'
import { runInNewContext } from 'node:vm'
import { expect, test } from 'vitest'
import { States } from '../../../view/states'
import type { PhoneStates } from '../phone-states'
import { settleNewScreens } from './settle-new-screens'

setFlagsFromString('--expose-gc')
/**
 * The flag is set after Node has started, so the existing global object has no `gc`. A new context
 * gets one.
 */
const collectGarbage: () => void = runInNewContext('gc')

test('the way back keeps no element of a screen that the app has given up', async () => {
  const states = new States({ one: { url: '/one' }, two: { url: '/two' } })
  settleNewScreens(states as unknown as States<PhoneStates>)
  await states.go('one')
  // The button stays a local variable in here, so that the test itself holds only a `WeakRef` to
  // it.
  const focusedOnOne = () => {
    const button = document.body.appendChild(document.createElement('button'))
    button.focus()
    return new WeakRef(button)
  }
  const button = focusedOnOne()
  await states.go('two')
  button.deref()?.remove()
  // What a WeakRef has answered is kept until the next task, also from the collector.
  await new Promise(requestAnimationFrame)
  await new Promise(requestAnimationFrame)
  collectGarbage()
  expect(button.deref()).toBeUndefined()
  // The visit to `one` still exists, so its `WeakMap` entry does too: the button was collected
  // although its key is still alive.
  expect(states.visits).toHaveLength(2)
})
