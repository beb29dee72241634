import { expect, test } from 'vitest'
import { Outbox } from './outbox'

test('a message that waits to be sent stays, although the same text arrives from another device', () => {
  const outbox = new Outbox()
  outbox.add('Hello?')
  // The server delivers the other device's message here, too. It must not remove the waiting message.
  outbox.remove('Hello?')
  // The conversation has loaded again, and contains the other device's message.
  outbox.requeueUndelivered([], ['Hello?'])
  expect(outbox.texts).toEqual(['Hello?'])
})
