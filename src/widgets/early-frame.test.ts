// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { call } from '../bridge/remote-function'
import { addEarlyFrame, takeEarlyFrame } from './early-frame'

const PAGE = 'https://widgets.example/store_front/'
const ROUTE = '#/widget/12/containers'

test.each([
  ['a page gets its route when its widget is made', true, PAGE],
  ['a page of an older build, which asks for no route, loads again with it', false, PAGE + ROUTE],
])('%s', async (_, asks, url) => {
  vi.useFakeTimers()
  addEarlyFrame(document.body, 'shop', PAGE)
  // The answer stays pending until `takeEarlyFrame` gives the route, so awaiting it here would
  // hang the test.
  const answer = asks && call('getEarlyRoute', undefined, true)
  const frame = document.querySelector<HTMLIFrameElement>('#shop')!
  frame.dispatchEvent(new Event('load'))
  // Lets the 500 ms after `load` pass while the route is unknown, so that `onload` already waits
  // for it.
  await vi.runAllTimersAsync()
  expect(takeEarlyFrame(document.body, ROUTE)?.frame).toBe(frame)
  // `onload` goes on now: it sets `src` again only if nobody has asked.
  await vi.runAllTimersAsync()
  if (answer) expect(await answer).toBe(ROUTE)
  expect(frame.src).toBe(url)
  document.body.replaceChildren()
})
