/*
 * Builds a street map as one SVG string from a centre, a zoom and a size in pixels. Positions on
 * earth become pixels, shifted so that the centre lands in the middle of the picture. The layers
 * are then joined in painting order, so a later one covers an earlier one: land, sea, and from
 * zoom 12 the parks, the river and the streets. Below zoom 12, a dot with a name stands for each
 * town instead.
 */
import type { LatLng } from '../../src/bridge/remote-functions'
import type { MapStyle } from '../../src/outside/maps/map-view'
import { movedBy } from './positions'
import { minus, type Pixel, pixelOf, plus } from './projection'
import { STREETS, type Street, TOWNS, type Town } from './towns'

interface MapSection {
  center: LatLng
  zoom: number
  width: number
  height: number
  styles?: MapStyle[]
}

/**
 * The keys are also the feature names that findColour looks for in the map's styles.
 */
const COLOURS = {
  landscape: '#f4f1ea',
  water: '#bcd9e2',
  road: '#ffffff',
  'poi.park': '#d3e3c4',
}

/** The Atlantic from New York to Cape Cod, roughly. */
const SEA: LatLng[] = [
  [40.49, -74.02],
  [40.58, -73.95],
  [40.6, -73.6],
  [40.86, -72.45],
  [41.07, -71.86],
  [41.3, -71.88],
  [41.36, -71.49],
  [41.475, -71.4],
  [41.62, -71.38],
  [41.6, -71.3],
  [41.488, -71.322],
  [41.45, -71.31],
  [41.48, -71.1],
  [41.55, -70.65],
  [41.67, -69.95],
  [41, -69],
  [39, -69],
  [39, -74.2],
].map(([lat = 0, lng = 0]) => ({ lat, lng }))

/** The outline of the river in Providence: metres to the east and north of the town's centre. */
const RIVER = [
  [-1390, 6160],
  [-1080, 2620],
  [-1430, 920],
  [-1170, -770],
  [-460, -2310],
  [150, -9240],
  [1080, -9240],
  [90, -2310],
  [-800, -620],
  [-1080, 1000],
  [-740, 2620],
  [-920, 6160],
]
/** The outline of the park in every town: metres to the east and north of the town's centre. */
const PARK = [
  [400, 460],
  [1170, 570],
  [1080, 1200],
  [320, 1090],
]

export function drawStreetMap(section: MapSection): string {
  const { zoom, width, height, center } = section
  // The picture's top left corner, in the pixels of the whole map at this zoom. Subtracting it
  // puts the centre of a 600 by 400 picture at (300, 200).
  const corner = minus(pixelOf(center, zoom), { x: width / 2, y: height / 2 })
  const pixelAt = (position: LatLng) => minus(pixelOf(position, zoom), corner)
  const colour = (feature: keyof typeof COLOURS) => findColour(section.styles, feature)
  const area = (points: LatLng[], fill: string) =>
    `<polygon points="${points.map(point => toSvgPoint(pixelAt(point))).join(' ')}" fill="${fill}"/>`
  const positionsNear = (town: Town, points: number[][]) =>
    points.map(([east = 0, north = 0]) => movedBy(town.center, east, north))

  // The river's outline is measured from Providence, so that town must stay first in TOWNS.
  const [providence] = TOWNS as [Town]
  const showsStreets = zoom >= 12
  return [
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">`,
    `<rect width="100%" height="100%" fill="${colour('landscape')}"/>`,
    area(SEA, colour('water')),
    ...(showsStreets ? TOWNS.map(town => area(positionsNear(town, PARK), colour('poi.park'))) : []),
    showsStreets ? area(positionsNear(providence, RIVER), colour('water')) : '',
    showsStreets ? drawStreets(zoom, pixelAt, colour('road')) : '',
    ...TOWNS.map(town => (showsStreets ? '' : drawTown(town, pixelAt(town.center)))),
    '</svg>',
  ].join('')
}

/** Draws the grey outlines of all streets first, so that no outline cuts across a junction. */
function drawStreets(zoom: number, pixelAt: (position: LatLng) => Pixel, colour: string) {
  // The width doubles with each zoom step but stays at 1.5 pixels or more: zoom 15 gives about
  // 3.5, while zoom 12 would give 0.4 and so gets 1.5.
  const streetWidth = Math.max(1.5, 2 ** (zoom - 13.2))
  const lines = (width: number, stroke: string) =>
    STREETS.map(({ from, to }) => {
      const [a, b] = [pixelAt(from), pixelAt(to)]
      return `<line x1="${a.x}" y1="${a.y}" x2="${b.x}" y2="${b.y}" stroke="${stroke}" stroke-width="${width}"/>`
    }).join('')
  const names = zoom >= 15 ? STREETS.map(street => drawStreetName(street, pixelAt)).join('') : ''
  // The outline is 1.5 pixels wider than the street, so 0.75 shows on either side. The names come
  // last, or the streets would cover them.
  return lines(streetWidth + 1.5, '#cfc8bb') + lines(streetWidth, colour) + names
}

function drawStreetName({ name, from, to }: Street, pixelAt: (position: LatLng) => Pixel) {
  const [a, b] = [pixelAt(from), pixelAt(to)]
  // SVG turns clockwise and its y grows downwards, so the angle needs no change of sign. A street
  // that runs straight up the picture gives -90, and its name reads upwards.
  const angle = (Math.atan2(b.y - a.y, b.x - a.x) * 180) / Math.PI
  return [0.09, 0.3, 0.55, 0.8]
    .map(part => {
      // A street 1000 pixels long carries its name at 90, 300, 550 and 800 pixels from its start.
      const { x, y } = plus(a, { x: (b.x - a.x) * part, y: (b.y - a.y) * part })
      return `<text transform="translate(${x} ${y}) rotate(${angle})" dy="4" ${FONT} font-size="11" fill="#7d766a" text-anchor="middle">${name}</text>`
    })
    .join('')
}

function drawTown({ name }: Town, { x, y }: Pixel) {
  return `<circle cx="${x}" cy="${y}" r="3" fill="#7d766a"/><text x="${x + 7}" y="${y + 4}" ${FONT} font-size="13" fill="#4c473f">${name}</text>`
}

const FONT = 'font-family="Helvetica Neue, Arial, sans-serif"'
const toSvgPoint = ({ x, y }: Pixel) => `${x.toFixed(1)},${y.toFixed(1)}`

/** The colour of a feature, such as "water". The map's `styles` can replace our colour. */
function findColour(styles: MapStyle[] = [], feature: keyof typeof COLOURS): string {
  // The feature is matched as a prefix: a style for "road.highway" also colours "road", but one
  // for "poi" leaves "poi.park" alone.
  const found = styles
    .filter(
      style => style.featureType?.startsWith(feature) && /all|geometry/.test(style.elementType),
    )
    .flatMap(style => style.stylers.map(({ color }) => color))
  // The last colour wins, as later styles override earlier ones. Stylers without a colour are
  // dropped first, so that they can't hide one.
  return String(found.filter(Boolean).at(-1) ?? COLOURS[feature])
}
