import { expect, test } from 'vitest'
import type { MapArea } from '../../outside/maps/map-view'
import { MapMoves } from './map-moves'

type Rest = [north: number, zoom?: number]
type Step = 'she takes hold' | 'it goes by itself' | { sentTo: Rest } | Rest

const METRES_A_DEGREE = (2 * Math.PI * 6_378_137) / 360

/** So many metres to the north of where the map began. */
const area = ([north, zoom = 13]: Rest): MapArea => ({
  lat: 41.8 + north / METRES_A_DEGREE,
  lng: -71.4,
  zoom,
  radius: 5000,
})

test.each<[what: string, steps: Step[], asked: number[]]>([
  ['a few steps, only together', ['she takes hold', [60], [120]], [120]],
  ['just far enough', ['she takes hold', [99], [100.01]], [100.01]],
  ['the same place from nearer', ['she takes hold', [0, 14]], [0]],
  ['where the map went by itself', ['it goes by itself', [9000], [9000, 10]], []],
  ['where she goes right after that', [[9000], 'she takes hold', [9500]], [9500]],
  ['where she sent the map', [{ sentTo: [9000] }, [9010, 15], 'she takes hold', [9060, 15]], []],
  [
    'a town that shows more than was asked for',
    [{ sentTo: [9000] }, [9000, 11], [9000, 11]],
    [9000],
  ],
  ['where she caught it on its way', [{ sentTo: [9000] }, 'she takes hold', [4000]], [4000]],
])('stores are asked for at %s', (_, steps, asked) => {
  const moves = new MapMoves()
  moves.expectArea(area([0]))
  moves.settleAt(area([0]))
  const found: number[] = []
  for (const step of steps) {
    if (step === 'she takes hold') moves.markMovedByShopper()
    else if (step === 'it goes by itself') moves.markMovedByApp()
    else if ('sentTo' in step) moves.expectArea(area(step.sentTo))
    else if (moves.settleAt(area(step))) found.push(step[0])
  }
  expect(found).toEqual(asked)
})
