import { expect, test } from 'vitest'
import { decodeStoreMessage } from './store-message'

test('a store’s message is decoded as UTF-8', () => {
  const written = 'L’équipe vous attend 🍷'
  expect(decodeStoreMessage(Buffer.from(written).toString('base64'))).toBe(written)
  expect(decodeStoreMessage('not in Base64!')).toBe('')
  expect(decodeStoreMessage()).toBe('')
  // As a text, "null" would be valid Base64.
  expect(decodeStoreMessage(null)).toBe('')
})
