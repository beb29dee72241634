// @vitest-environment jsdom
import { expect, onTestFinished, test, vi } from 'vitest'
import { startTestBackend } from '../../../../stand-ins/start-test-backend'
import { appConfig } from '../config/app-config-service'
import { reportBugs } from './report-bugs'

test('a bug in the app is reported once, and without anything about the shopper', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const backend = await startTestBackend()
  onTestFinished(() => backend.close())
  reportBugs()
  // The two errors differ only in their message, which holds a name. With the same type and stack
  // they must count as one bug.
  for (const attempt of ['first', 'second']) {
    const error = new TypeError(`June Smith has no address, ${attempt}`)
    // Set by hand, because an error's own stack usually repeats its message.
    error.stack = 'at order (https://app.example/scripts/app.js:1:20)'
    dispatchEvent(new ErrorEvent('error', { error }))
  }
  dispatchEvent(new ErrorEvent('error', { error: new RangeError('Too far') }))
  const reports = () =>
    backend.requests.filter(({ operation }) => operation === 'widgetStat.appError')
  // Three errors make two reports: one TypeError, one RangeError.
  await expect.poll(reports).toHaveLength(2)
  // A line break right after `TypeError` proves that the message was left out.
  expect(reports()[0]!.parameters).toMatchObject({
    _type: 'WidgetAppErrorStat',
    app_id: appConfig().getParam('appId'),
    error: expect.stringMatching(/^TypeError\n.*app\.js:1:20/),
  })
})
