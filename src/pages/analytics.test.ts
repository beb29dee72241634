// @vitest-environment jsdom
import { expect, test } from 'vitest'

test('a page that has analytics alone may call the two services right away', async () => {
  await import('./analytics')
  expect([typeof window.gtag, typeof window.fbq]).toEqual(['function', 'function'])
})
