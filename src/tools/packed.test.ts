import { expect, test, vi } from 'vitest'
import { onChange } from './changes'
import { packed } from './packed'
import { unpacked } from './unpacked'

test('a long answer is drawn once it is there, though it arrived before', async () => {
  const draw = vi.fn()
  onChange(draw)
  const answer = await unpacked(packed({ bottles: 3 }))
  await Promise.resolve()
  expect([answer, draw.mock.calls.length]).toEqual([{ bottles: 3 }, 1])
})
