import { expect, test } from 'vitest'
import type { MapArea } from '../../outside/maps/map-view'
import { MapMoveTracker } from './map-move-tracker'

/** Where the map stops: how many metres north of its first place, and at which zoom level. */
type MapStop = [north: number, zoom?: number]
/**
 * What happens to the map:
 * - "shopper moves" or "app moves": somebody begins to move the map.
 * - `announced`: the app begins to move the map to a place whose stores are already loading.
 * - a `MapStop`: the map has stopped there.
 */
type Step = 'shopper moves' | 'app moves' | { announced: MapStop } | MapStop

const METRES_PER_DEGREE = (2 * Math.PI * 6_378_137) / 360

/** An area whose center is this many metres north of where the map began. */
const area = ([north, zoom = 13]: MapStop): MapArea => ({
  lat: 41.8 + north / METRES_PER_DEGREE,
  lng: -71.4,
  zoom,
  radius: 5000,
})

test.each<[what: string, steps: Step[], loadedAt: number[]]>([
  ['short moves load stores once they add up', ['shopper moves', [60], [120]], [120]],
  ['a move that is just long enough loads stores', ['shopper moves', [99], [100.01]], [100.01]],
  ['another zoom level loads stores', ['shopper moves', [0, 14]], [0]],
  ['moves of the app load no stores', ['app moves', [9000], [9000, 10]], []],
  [
    'the shopper’s first move after a move of the app loads stores',
    [[9000], 'shopper moves', [9500]],
    [9500],
  ],
  [
    'after a search for a place, the stores there aren’t loaded twice',
    [{ announced: [9000] }, [9010, 15], 'shopper moves', [9060, 15]],
    [],
  ],
  [
    'a searched town that is larger than the loaded area loads more stores',
    [{ announced: [9000] }, [9000, 11], [9000, 11]],
    [9000],
  ],
  [
    'if the shopper stops the moving map, the stores there are loaded',
    [{ announced: [9000] }, 'shopper moves', [4000]],
    [4000],
  ],
])('%s', (_, steps, loadedAt) => {
  const tracker = new MapMoveTracker()
  tracker.announceMoveTo(area([0]))
  tracker.recordMapStop(area([0]))
  const loads: number[] = []
  for (const step of steps) {
    if (step === 'shopper moves') tracker.markMovedByShopper()
    else if (step === 'app moves') tracker.markMovedByApp()
    else if ('announced' in step) tracker.announceMoveTo(area(step.announced))
    else if (tracker.recordMapStop(area(step)).mustLoadStores) loads.push(step[0])
  }
  expect(loads).toEqual(loadedAt)
})
