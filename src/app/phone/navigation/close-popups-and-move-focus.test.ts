// @vitest-environment jsdom
import { setFlagsFromString } from 'node:v8'
import { runInNewContext } from 'node:vm'
import { expect, test } from 'vitest'
import { Router } from '../../../view/router'
import type { PhoneScreens } from '../app-router'
import { closePopupsAndMoveFocus } from './close-popups-and-move-focus'

// Checks with a forced garbage collection that remembering the focus of each screen doesn't keep
// removed elements alive. The flag must be set before the new context is created, since only then
// does that context have a `gc` function.
setFlagsFromString('--expose-gc')
const collectGarbage: () => void = runInNewContext('gc')

test('the history keeps no elements of removed screens in memory', async () => {
  const router = new Router({ one: { url: '/one' }, two: { url: '/two' } })
  closePopupsAndMoveFocus(router as unknown as Router<PhoneScreens>)
  await router.go('one')
  const focusedOnOne = () => {
    const button = document.body.appendChild(document.createElement('button'))
    button.focus()
    return new WeakRef(button)
  }
  const button = focusedOnOne()
  await router.go('two')
  button.deref()?.remove()
  // After `deref()` the element can't be collected until the next task.
  await new Promise(requestAnimationFrame)
  await new Promise(requestAnimationFrame)
  collectGarbage()
  expect(button.deref()).toBeUndefined()
  // Both entries still exist as keys of the `WeakMap`, so only the `WeakRef` around the element
  // lets it go.
  expect(router.historyEntries).toHaveLength(2)
})
