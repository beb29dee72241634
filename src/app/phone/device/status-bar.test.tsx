// @vitest-environment jsdom
import { render } from 'preact'
import { afterEach, expect, test } from 'vitest'
import { color_scheme } from '../../../bridge/colors/color-scheme'
import type { NativeShell } from '../../../outside/native-shell'
import { StatusBar } from './status-bar'

afterEach(() => {
  delete window.nativeShell
  // The scheme is shared, so the colours of one platform's run would otherwise reach the next.
  color_scheme.resetColorScheme()
})

test.each([
  ['iOS', ['dark', 'light', 'dark']],
  ['Android', ['dark', '#f2f2f2', 'light', '#172126', 'dark', '#f2cf0d']],
])('on %s the status bar is readable in every store’s colours', (platform, expected) => {
  const changes: string[] = []
  const record = (change: string) => changes.push(change)
  // Both setters write to one list, so the expected values also fix their order: text first, then
  // colour.
  const statusBar = { overlayWebView() {}, setText: record, setColor: record }
  window.nativeShell = { device: { platform }, statusBar } as unknown as NativeShell
  const draw = (on: 'pm_header' | 'pm_yellow') =>
    render(<StatusBar background={on} />, document.body)
  draw('pm_header')
  color_scheme.update({ pm_header: '#182328', pm_yellow: '#ffda0e' })
  draw('pm_header')
  // The same colour again adds no entry. For the colour before it, 5% black turns #182328 into
  // #172126, as 0x18 = 24 becomes 23 = 0x17.
  draw('pm_header')
  draw('pm_yellow')
  expect(changes).toEqual(expected)
})
