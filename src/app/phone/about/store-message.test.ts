import { expect, test } from 'vitest'
import { messageIn } from './store-message'

test('a store’s message keeps its letters, and one that can’t be read is none', () => {
  const written = 'L’équipe vous attend 🍷'
  expect(messageIn(Buffer.from(written).toString('base64'))).toBe(written)
  expect(messageIn('not in Base64!')).toBe('')
  expect(messageIn()).toBe('')
  // Written out, "null" is Base64, too.
  expect(messageIn(null)).toBe('')
})
