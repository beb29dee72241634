/*
 * Checks the link by parsing it as a mail program would, so that wrong encoding shows up as a
 * changed subject or body.
 */
import { expect, test } from 'vitest'
import { createFeedbackLink } from './feedback-link'

test('below the shopper’s text, the email names the store, the app and the phone', () => {
  // Unencoded, the `&` would end the body early. The missing system version and manufacturer must
  // come out blank.
  const device = { model: 'A&B #1', platform: 'Android' }
  const appDetails = { storeName: 'Tarrow & Finch', version: '1.2', device }
  const mail = new URL(createFeedbackLink(appDetails, 'help@pellmora.example'))
  expect(mail.pathname).toBe('help@pellmora.example')
  expect(mail.searchParams.get('subject')).toBe('Tarrow & Finch')
  expect(mail.searchParams.get('body')!.split('\r\n')).toEqual([
    '',
    '',
    '---> Do Not Delete:',
    'Tarrow & Finch v.1.2,',
    'Model: A&B #1, Platform: Android, Version: , Manufacturer: ',
    '<---',
  ])
})
