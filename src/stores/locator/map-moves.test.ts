/*
 * Plays a short script of map moves against a new `MapMoves` per case. A step says who moves the
 * map, announces a place whose stores are loading, or lets the map rest. Just the rests can add to
 * `loads`, which has to match the expected places in order.
 */
import { expect, test } from 'vitest'
import type { MapArea } from '../../outside/maps/map-view'
import { MapMoves } from './map-moves'

type Stop = [north: number, zoom?: number]
/** Who moves the map, a move to a place whose stores are loaded already, or where the map rests. */
type Step = 'shopper moves' | 'app moves' | { sentTo: Stop } | Stop

/**
 * About 111,319 m, so 100 m north is roughly 0.0009 degrees.
 */
const METRES_PER_DEGREE = (2 * Math.PI * 6_378_137) / 360

/** An area whose center is this many metres north of where the map began. */
const area = ([north, zoom = 13]: Stop): MapArea => ({
  lat: 41.8 + north / METRES_PER_DEGREE,
  lng: -71.4,
  zoom,
  radius: 5000,
})

test.each<[what: string, steps: Step[], loadedAt: number[]]>([
  ['short moves, once they add up', ['shopper moves', [60], [120]], [120]],
  ['a move that is just long enough', ['shopper moves', [99], [100.01]], [100.01]],
  ['another zoom level', ['shopper moves', [0, 14]], [0]],
  ['moves of the app (none)', ['app moves', [9000], [9000, 10]], []],
  ['the shopper’s first move after one of the app', [[9000], 'shopper moves', [9500]], [9500]],
  [
    'a place that the shopper has searched (already loaded)',
    [{ sentTo: [9000] }, [9010, 15], 'shopper moves', [9060, 15]],
    [],
  ],
  [
    'a searched town that is larger than the loaded area',
    [{ sentTo: [9000] }, [9000, 11], [9000, 11]],
    [9000],
  ],
  [
    'a place where the shopper stops the moving map',
    [{ sentTo: [9000] }, 'shopper moves', [4000]],
    [4000],
  ],
])('stores are loaded for %s', (_, steps, loadedAt) => {
  const moves = new MapMoves()
  // Gives each case a loaded area to measure from: a rest at 60 and then at 120 loads at 120, as
  // distances count from here and not from the last rest.
  moves.announceMoveTo(area([0]))
  moves.recordStop(area([0]))
  const loads: number[] = []
  for (const step of steps) {
    // Texts are compared first, because `in` throws on a string. On an array it gives false.
    if (step === 'shopper moves') moves.markMovedByShopper()
    else if (step === 'app moves') moves.markMovedByApp()
    else if ('sentTo' in step) moves.announceMoveTo(area(step.sentTo))
    else if (moves.recordStop(area(step))) loads.push(step[0])
  }
  expect(loads).toEqual(loadedAt)
})
