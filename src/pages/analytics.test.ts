// @vitest-environment jsdom
import { expect, test } from 'vitest'

test('the analytics script defines `gtag` and `fbq` at once', async () => {
  await import('./analytics')
  expect([typeof window.gtag, typeof window.fbq]).toEqual(['function', 'function'])
})
