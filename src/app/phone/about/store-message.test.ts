import { expect, test } from 'vitest'
import { decodeStoreMessage } from './store-message'

test('a store’s message is decoded as UTF-8', () => {
  const written = 'L’équipe vous attend 🍷'
  expect(decodeStoreMessage(Buffer.from(written).toString('base64'))).toBe(written)
  expect(decodeStoreMessage('not in Base64!')).toBe('')
  expect(decodeStoreMessage()).toBe('')
  // If `null` became the text "null", decoding it would give a meaningless message.
  expect(decodeStoreMessage(null)).toBe('')
})
