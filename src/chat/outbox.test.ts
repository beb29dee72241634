import { expect, test } from 'vitest'
import { Outbox } from './outbox'

test('what waits to be sent stays, though she has said the same on another device', () => {
  const outbox = new Outbox()
  outbox.add('Hello?')
  outbox.remove('Hello?')
  outbox.requeueUndelivered([], ['Hello?'])
  expect(outbox.texts).toEqual(['Hello?'])
})
