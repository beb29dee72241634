import { expect, test } from 'vitest'
import { decodeStoreMessage } from './store-message'

test('a store’s message keeps its letters, and one that can’t be read is none', () => {
  const written = 'L’équipe vous attend 🍷'
  expect(decodeStoreMessage(Buffer.from(written).toString('base64'))).toBe(written)
  expect(decodeStoreMessage('not in Base64!')).toBe('')
  expect(decodeStoreMessage()).toBe('')
  // Written out, "null" is Base64, too.
  expect(decodeStoreMessage(null)).toBe('')
})
