// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'

test('elements of two scripts return to their places after the page has copied them', async () => {
  const second = document.createElement('p')
  const first = document.createElement('p')
  document.body.append(first, second)
  for (const element of [second, first]) {
    vi.resetModules() // Each script has its own copy of the module.
    const { restoreWhenReplaced } = await import('./restore-when-replaced')
    restoreWhenReplaced(element)
  }
  document.body.innerHTML += 'Free glasses'
  await vi.waitFor(() => {
    expect(document.body.children[0]).toBe(first)
    expect(document.body.children[1]).toBe(second)
  })
})
