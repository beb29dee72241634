/*
 * Sends opening hours through `packAnswer` and `unpackAnswer`, and counts the redraws that this
 * causes.
 */
import { expect, test, vi } from 'vitest'
import { onAnyChange } from './changes'
import { packAnswer } from './pack-answer'
import { unpackAnswer } from './unpack-answer'

test('an answer arrives with its undefined fields, and then the screens are drawn again', async () => {
  const draw = vi.fn()
  onAnyChange(draw)
  const hours = { sat: { opening: '10:00' }, sun: undefined }
  const answer = await unpackAnswer(packAnswer({ hours }))
  await Promise.resolve()
  expect(draw).toHaveBeenCalledOnce()
  // `toEqual` would also accept an answer without the key `sun`; the strict comparison doesn't.
  expect(answer).toStrictEqual({ hours })
})
