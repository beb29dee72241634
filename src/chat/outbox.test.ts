import { expect, test } from 'vitest'
import { Outbox } from './outbox'

test('a message that waits to be sent stays, although the same text arrives from another device', () => {
  const outbox = new Outbox()
  outbox.add('Hello?')
  // The server sends back the other device's message, also when the conversation loads again.
  outbox.remove('Hello?')
  outbox.requeueUndelivered([], ['Hello?'])
  expect(outbox.texts).toEqual(['Hello?'])
})
