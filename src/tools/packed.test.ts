/*
 * Checks that unpacking a long answer tells the listeners of `onChange` once, and restores the
 * undefined field.
 */
import { expect, test, vi } from 'vitest'
import { onChange } from './changes'
import { packAnswer } from './pack-answer'
import { unpackAnswer } from './unpack-answer'

test('a long answer is drawn once it is there, though it arrived before', async () => {
  const draw = vi.fn()
  onChange(draw)
  const hours = { sat: { opening: '10:00' }, sun: undefined }
  const answer = await unpackAnswer(packAnswer({ hours }))
  await Promise.resolve()
  expect(draw).toHaveBeenCalledOnce()
  // `sun` travels as null, so it has to be undefined again here.
  expect(answer).toStrictEqual({ hours })
})
