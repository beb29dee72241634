// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { beforeAll, expect, test, vi } from 'vitest'
import { basicSettings } from '../../tools/basic-settings'
import { channel } from '../channel'
import { pellmoraWidget } from '../pellmora-widget'
import { register } from '../remote-function'
import { startSdk } from './outer-page'
import { sendFromMerchantPage } from './page-requests'

/**
 * The script tag in `beforeAll` has this host, and the tests expect the same host in the SDK
 * frame's address and in relative script addresses.
 */
const host = 'https://widgets.example'
const scripts = () => [...document.scripts].map(script => script.src)

// This runs once, so all tests share one started SDK. Two later tests empty `iframes`, so the test
// that counts the frames must come before them.
beforeAll(async () => {
  document.head.innerHTML = `<script src="${host}/pellmora-widget.js"></script>`
  basicSettings.scriptHosts = ['https://maps.example/']
  startSdk()
  startSdk()
  // `startSdk` returns before the SDK has started, because `startNow` waits for the first paint or
  // for the 200 ms timer. Whichever call comes first sets `loaded`, and the later ones return at
  // once.
  await vi.waitFor(() => expect(pellmoraWidget.loaded).toBe(true))
})

test('a page on which the SDK is started twice has one SDK frame', () => {
  const frames = [...document.querySelectorAll('iframe')]
  expect(frames.map(({ id, src }) => [id, src])).toEqual([
    ['pellmora-widget-iframe', `${host}/widget_iframe/`],
  ])
  expect(pellmoraWidget.iframes).toHaveLength(1)
  expect(() => pellmoraWidget.init?.(undefined as never)).toThrow(
    'pellmoraWidget must be initialized with params',
  )
})

test('a cached script of an earlier build finds the queue for the SDK frame by its old names', () => {
  for (const name of ['takes', 'answered', 'hasSignedOn'])
    expect(pellmoraWidget).toHaveProperty(`sdkMail.${name}`)
})

test('frames can add only scripts of known hosts to the page', async () => {
  // The first address is relative and gets our host from `buildURL`. The last three must be
  // refused: one only begins like a known host, one has it in its query, and one is no valid URL.
  const asked = [
    'scripts/widgets/all.js',
    `${host}/more.js`,
    'https://maps.example/maps.js',
    'https://maps.example.evil.example/maps.js',
    'https://evil.example/?https://maps.example/',
    'https://[',
  ]
  for (const src of asked) channel().post('addScript', { src }, true)
  // A message without data has no `src`, so the listener must return without an error.
  channel().post('addScript', undefined, true)
  // Three accepted scripts and the one from `beforeAll` make four.
  await vi.waitFor(() => expect(scripts()).toHaveLength(4))
  expect(scripts().slice(1)).toEqual([
    `${host}/scripts/widgets/all.js`,
    `${host}/more.js`,
    'https://maps.example/maps.js',
  ])
})

test('the site’s function for its key is called at each visit to a single-page app’s shop that assigns it', async () => {
  // Without frames, the page sends its calls to itself.
  pellmoraWidget.iframes.length = 0
  register('SDK_setAPIHost', async () => {})
  const giveKey = vi.fn(() => void pellmoraWidget.init?.({ api_key: 'key' }))
  window.pellmoraWidgetInit = giveKey
  await pellmoraWidget.onInnerIsReady?.()
  // The first call has happened by now, so the count goes on from 2. The same function is assigned
  // each time: the assignment itself must cause the call, not a new value.
  for (const visit of [2, 3]) {
    window.pellmoraWidgetInit = giveKey
    await vi.waitFor(() => expect(giveKey).toHaveBeenCalledTimes(visit))
  }
})

test('the page sends requests of frames to our own hosts only', async () => {
  // Without frames, the page sends its calls to itself, and the handler below answers them.
  pellmoraWidget.iframes.length = 0
  register('SDK_getApiHost', () => 'https://api.example')
  // The error has a function, `abort`, besides its data. The caller should get only `status` and
  // `statusText`.
  const ajax = vi.fn(async ({ url }: { url: string }) => {
    if (url.endsWith('/gone')) throw { status: 404, statusText: 'Not Found', abort() {} }
    return { result: 0 }
  })
  window.jQuery = { ajax }
  const send = (url: string) =>
    sendFromMerchantPage({
      type: 'GET',
      url,
      dataType: 'json',
      xhrFields: { withCredentials: true },
    })

  expect(await send('https://api.example/api/v1/check.json')).toEqual({ result: 0 })
  expect(await send(`${host}/scripts/libraries.js`)).toEqual({ result: 0 })
  await expect(send('https://api.example/gone')).rejects.toEqual({
    status: 404,
    statusText: 'Not Found',
  })
  // Forgets the three accepted requests, so that the last check counts only calls for the refused
  // addresses.
  ajax.mockClear()
  for (const url of ['https://api.example.evil.example/', '/account', 'https://shop.example/'])
    await expect(send(url)).rejects.toThrow('our own hosts only')
  // A rejected promise alone wouldn't show that no request had gone out first.
  expect(ajax).not.toHaveBeenCalled()
})
