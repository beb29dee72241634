import { expect, test } from 'vitest'
import { Outbox } from './outbox'

test('an unsent message stays, also if the same text was sent from another device', () => {
  const outbox = new Outbox()
  outbox.add('Hello?')
  outbox.remove('Hello?')
  outbox.requeueUndelivered([], ['Hello?'])
  expect(outbox.texts).toEqual(['Hello?'])
})
