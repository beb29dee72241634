// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import type { NativeShell } from '../../../outside/native-shell'
import { openURL } from '../../../tools/open-url'
import { clearInAppCookies, replaceWindowOpen } from './in-app-browser'

test('pages open in the native shell’s browser, which keeps its logins until the shopper signs out', () => {
  const open = vi.fn((_address: string, _target: string, _options: string) => ({ close() {} }))
  const inAppBrowser = { open }
  window.nativeShell = { inAppBrowser } as NativeShell
  // Replaces `open` on the `inAppBrowser` object itself, so the direct call below passes through
  // the filter too. The mock stays behind it and records what reaches the shell.
  replaceWindowOpen()
  openURL('https://tarrowfinch.example/', '_system')
  inAppBrowser.open(
    'https://sign-in.example/',
    '_blank',
    'location=yes,clearsessioncache=yes,clearcache=yes',
  )
  // This call bypasses the filter through the saved original function, which is why its clearing
  // options appear in the last expected entry.
  clearInAppCookies()
  expect(open.mock.calls).toEqual([
    ['https://tarrowfinch.example/', '_system', ''],
    ['https://sign-in.example/', '_blank', 'location=yes'],
    ['', '_blank', 'clearsessioncache=yes,clearcache=yes,hidden=yes'],
  ])
})
