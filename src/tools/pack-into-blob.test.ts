import { expect, test, vi } from 'vitest'
import { onAnyChange } from './changes'
import { packIntoBlob } from './pack-into-blob'
import { unpackBlob } from './unpack-blob'

test('an answer arrives with its undefined fields, and then the screens are drawn again', async () => {
  const draw = vi.fn()
  onAnyChange(draw)
  const hours = { sat: { opening: '10:00' }, sun: undefined }
  const answer = await unpackBlob(packIntoBlob({ hours }))
  await Promise.resolve()
  expect(draw).toHaveBeenCalledOnce()
  expect(answer).toStrictEqual({ hours })
})
