// @vitest-environment jsdom
import { expect, test } from 'vitest'

test('an import of the analytics script defines `gtag` and `fbq`', async () => {
  // Imported inside the test, because loading the module is what defines both.
  await import('./analytics')
  expect([typeof window.gtag, typeof window.fbq]).toEqual(['function', 'function'])
})
