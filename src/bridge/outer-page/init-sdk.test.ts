// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { basicSettings } from '../../tools/basic-settings'
import { pellmoraWidget } from '../pellmora-widget'
import { register } from '../remote-function'
import { onInnerIsReady } from './init-sdk'
import { SdkQueue } from './sdk-queue'

test('a page without a key gets the default key also if one of its pictures never comes', async () => {
  vi.useFakeTimers()
  // On a page that counts as complete, the default key would be set at once, without the timeout
  // that this test is about.
  vi.spyOn(document, 'readyState', 'get').mockReturnValue('interactive')
  const frame = document.createElement('iframe')
  document.body.append(frame)
  pellmoraWidget.sdkMail = new SdkQueue(frame)
  // `onInnerIsReady` awaits the answer to this call before it looks for the site's function.
  register('SDK_setAPIHost', () => {})
  void onInnerIsReady()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(pellmoraWidget.initParams).toEqual({ api_key: basicSettings.defaultApiKey })

  // A key that comes even later still counts.
  const siteInit = vi.fn()
  // The assignment runs the setter that was put on `window` while waiting. It starts the function
  // in a `setTimeout`, hence the extra millisecond below.
  window.pellmoraWidgetInit = siteInit
  await vi.advanceTimersByTimeAsync(1)
  expect(siteInit).toHaveBeenCalledOnce()
})
