import { once } from 'node:events'
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { onChange } from '../tools/changes'
import { type RequestSettings, sendRequest } from './send-request'

let host: string
const server = createServer(answer)

beforeAll(async () => {
  await once(server.listen(0, '127.0.0.1'), 'listening')
  host = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
})
afterAll(() => {
  server.closeAllConnections()
  server.close()
})

const GAPS = `{"result": 0, "data": [
  null, {"options": [{"price": null}, null]}, {"options": [null]}
]}`

async function answer(request: IncomingMessage, response: ServerResponse) {
  const body = await text(request)
  if (request.url === '/silent') return
  if (request.url === '/lost') return response.destroy()
  if (request.url === '/empty') return response.end()
  if (request.url === '/page') return response.end('<p>Terms</p>')
  if (request.url === '/gaps') return response.end(GAPS)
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

test('parameters travel in the address of a GET and in the body of anything else', async () => {
  const data = { order: { ids: [1, 2] } }
  const sent = 'order%5Bids%5D%5B%5D=1&order%5Bids%5D%5B%5D=2'
  expect(await send('/a', { data })).toMatchObject({ url: `/a?${sent}`, body: '' })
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

test('no record is null, and lists come without their empty entries', async () => {
  expect(await send('/gaps')).toStrictEqual({
    result: 0,
    data: [{ options: [{ price: undefined }] }, { options: [] }],
    gaps: 3,
  })
})

test('a page arrives as text', async () => {
  expect(await send('/page', { dataType: 'html' })).toBe('<p>Terms</p>')
})

test.each([
  ['/missing', { status: 404, statusText: 'Not Found' }],
  ['/page', { status: 200, statusText: 'parsererror' }],
  ['/empty', { status: 200, statusText: 'parsererror' }],
  ['/lost', { status: 0, statusText: 'error' }],
])('%s fails with a record that can cross windows', async (path, failure) => {
  const reason = await send(path).catch(reason => reason)
  expect(structuredClone(reason)).toEqual(failure)
})

test('giving up is told apart from failing', async () => {
  const request = send('/silent')
  request.abort?.()
  await expect(request).rejects.toEqual({ status: 0, statusText: 'abort' })
})

test('a request that is never answered has failed after a while', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const request = send('/silent').catch(reason => reason)
  vi.runAllTimers()
  vi.useRealTimers()
  expect(await request).toEqual({ status: 0, statusText: 'timeout' })
})

test('pages are drawn anew after the caller has taken the answer in, and after a failure', async () => {
  const nextTask = () => new Promise(resolve => setTimeout(resolve))
  await nextTask()
  const order: string[] = []
  const stop = onChange(() => order.push('drawn'))
  await send('/a')
    .then(() => null)
    .then(() => order.push('taken in'))
  await nextTask()
  await send('/missing').catch(() => order.push('failed'))
  await nextTask()
  stop()
  expect(order).toEqual(['taken in', 'drawn', 'failed', 'drawn'])
})

test('what fails because its page is being left settles nothing', async () => {
  const page = new EventTarget()
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page))
  const settled = vi.fn()
  const answer = send('/lost')
  page.dispatchEvent(new Event('beforeunload'))
  answer.then(settled, settled)
  await expect(send('/lost')).rejects.toMatchObject({ status: 0 })
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(settled).not.toHaveBeenCalled()
  vi.unstubAllGlobals()
})

test('a changed cart goes on without its page, unless that is too much for a browser', async () => {
  const fetched = vi.spyOn(globalThis, 'fetch')
  const lasts = () => fetched.mock.calls.map(([, init]) => init?.keepalive)
  const post = (path: string, bytes: number) =>
    send(path, { type: 'POST', data: { cart: 'x'.repeat(bytes) } })
  const cart = '/cart/customer/harbour.json'
  await Promise.all([post(cart, 30_000), post(cart, 30_000), post(cart, 10_000)])
  await post(cart, 30_000)
  await Promise.all([post(cart, 70_000), post('/transactions.json', 10), send(cart)])
  expect(lasts()).toEqual([true, false, true, true, false, false, false])
  fetched.mockRestore()
})
