/*
 * Takes a record through a Blob and back, and expects one redraw and the same fields.
 */
import { expect, test, vi } from 'vitest'
import { onAnyChange } from './changes'
import { packIntoBlob } from './pack-into-blob'
import { unpackBlob } from './unpack-blob'

test('a backend answer that arrives as a blob redraws the screens', async () => {
  const draw = vi.fn()
  onAnyChange(draw)
  const hours = { sat: { opening: '10:00' }, sun: undefined }
  const answer = await unpackBlob(packIntoBlob({ hours }))
  // Lets microtasks that are already queued run before the redraws are counted.
  await Promise.resolve()
  expect(draw).toHaveBeenCalledOnce()
  expect(answer).toStrictEqual({ hours })
})
