/*
 * Sends real HTTP requests through `sendRequest` to a server that runs in the test process. The
 * path decides how `answer` behaves: some paths stall, break the connection or give a fixed body,
 * and the others echo the request as JSON, so a test can see what arrived. `send` builds its
 * address from `host`, which is set only once the server listens, so it works inside tests but not
 * while they are being collected.
 */
import { once } from 'node:events'
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { onAnyChange } from '../tools/changes'
import { type RequestSettings, sendRequest } from './send-request'

let host: string
const server = createServer(answer)

beforeAll(async () => {
  // Port 0 lets the system pick a free port, which is known only after "listening".
  await once(server.listen(0, '127.0.0.1'), 'listening')
  host = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
})
afterAll(() => {
  // Requests to `/silent` leave their connections open, and `close` alone would wait for these.
  server.closeAllConnections()
  server.close()
})

const ANSWER_WITH_NULLS = `{"result": 0, "data": [
  null, {"options": [{"price": null}, null]}, {"options": [null]}
]}`

async function answer(request: IncomingMessage, response: ServerResponse) {
  const body = await text(request)
  // Returning without ending the response keeps the request pending, as the tests for abort and
  // timeout need.
  if (request.url === '/silent') return
  if (request.url === '/lost') return response.destroy()
  if (request.url === '/empty') return response.end()
  if (request.url === '/page') return response.end('<p>Terms</p>')
  if (request.url === '/gaps') return response.end(ANSWER_WITH_NULLS)
  // This path goes on to the echo below, so its body is valid JSON and only the status makes the
  // request fail.
  if (request.url === '/missing') response.statusCode = 404
  const { method, url, headers } = request
  response.end(JSON.stringify({ method, url, body, type: headers['content-type'] }))
}

const send = (path: string, more: Partial<RequestSettings> = {}) =>
  sendRequest({
    type: 'GET',
    url: host + path,
    xhrFields: { withCredentials: true },
    dataType: 'json',
    ...more,
  })

test('parameters are in the address of a GET, and in the body of other requests', async () => {
  const data = { order: { ids: [1, 2] } }
  const sent = 'order%5Bids%5D%5B%5D=1&order%5Bids%5D%5B%5D=2'
  expect(await send('/a', { data })).toMatchObject({ url: `/a?${sent}`, body: '' })
  // An address that already has a "?" gets "&" before the parameters, even if nothing stands
  // between the two.
  expect(await send('/a?', { data })).toMatchObject({ url: `/a?&${sent}` })
  expect(await send('/a')).toMatchObject({ url: '/a' })
  for (const type of ['POST', 'DELETE'] as const) {
    expect(await send('/a', { type, data })).toEqual({
      method: type,
      url: '/a',
      body: sent,
      type: 'application/x-www-form-urlencoded;charset=UTF-8',
    })
  }
})

test('nulls are removed from an answer', async () => {
  // Nulls in lists are dropped and counted: one in `data` and one in each `options`, so `gaps` is
  // 3. The null `price` becomes undefined and isn't counted; `toStrictEqual` would notice if its
  // key were missing.
  expect(await send('/gaps')).toStrictEqual({
    result: 0,
    data: [{ options: [{ price: undefined }] }, { options: [] }],
    gaps: 3,
  })
})

test('an HTML page is answered as a text', async () => {
  expect(await send('/page', { dataType: 'html' })).toBe('<p>Terms</p>')
})

test.each([
  ['/missing', { status: 404, statusText: 'Not Found' }],
  ['/page', { status: 200, statusText: 'parsererror' }],
  ['/empty', { status: 200, statusText: 'parsererror' }],
  ['/lost', { status: 0, statusText: 'error' }],
])('%s fails with a record that can be sent to other windows', async (path, failure) => {
  const reason = await send(path).catch(reason => reason)
  // `structuredClone` throws if the record holds something that can't be copied, like a function.
  expect(structuredClone(reason)).toEqual(failure)
})

test('an aborted request fails with the status text "abort"', async () => {
  const request = send('/silent')
  request.abort?.()
  await expect(request).rejects.toEqual({ status: 0, statusText: 'abort' })
})

test('a request that is never answered fails after a timeout', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const request = send('/silent').catch(reason => reason)
  // This fires the timeout at once, which works only if `sendRequest` sets its timer before it
  // returns. The network isn't faked, so real timers can come back before the wait.
  vi.runAllTimers()
  vi.useRealTimers()
  expect(await request).toEqual({ status: 0, statusText: 'timeout' })
})

test('pages are drawn again after the caller has handled the answer or the failure', async () => {
  const nextTask = () => new Promise(resolve => setTimeout(resolve))
  // Lets announcements left over from earlier requests pass before the listener is added.
  await nextTask()
  const order: string[] = []
  const stop = onAnyChange(() => order.push('drawn'))
  await send('/a')
    .then(() => null)
    .then(() => order.push('handled'))
  await nextTask()
  await send('/missing').catch(() => order.push('failed'))
  await nextTask()
  stop()
  expect(order).toEqual(['handled', 'drawn', 'failed', 'drawn'])
})

test('a request that fails because the page is being left does not settle', async () => {
  const page = new EventTarget()
  // The stub must be in place before `send`, and `bind` keeps `page` as the target on which the
  // listener is registered.
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page))
  const settled = vi.fn()
  const answer = send('/lost')
  page.dispatchEvent(new Event('beforeunload'))
  answer.then(settled, settled)
  // Only the request under way at "beforeunload" stays silent; one sent afterwards, as when the
  // visitor stays, fails as usual.
  await expect(send('/lost')).rejects.toMatchObject({ status: 0 })
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(settled).not.toHaveBeenCalled()
  vi.unstubAllGlobals()
})

test('requests that save the cart are sent with `keepalive`, unless their total length is too large', async () => {
  const fetched = vi.spyOn(globalThis, 'fetch')
  const keepalives = () => fetched.mock.calls.map(([, init]) => init?.keepalive)
  const post = (path: string, bytes: number) =>
    send(path, { type: 'POST', data: { cart: 'x'.repeat(bytes) } })
  const cart = '/cart/customer/harbour.json'
  await Promise.all([post(cart, 30_000), post(cart, 30_000), post(cart, 10_000)])
  await post(cart, 30_000)
  await Promise.all([post(cart, 70_000), post('/transactions.json', 10), send(cart)])
  // With "cart=", the first two bodies have 60,010 bytes together, too many, so the second goes
  // without `keepalive`; the third fits beside the first, at 40,010. Once these are answered,
  // 30,005 bytes fit again. The last three are too long, not for the cart, and a GET.
  expect(keepalives()).toEqual([true, false, true, true, false, false, false])
  fetched.mockRestore()
})
