import { PIN_SHAPES } from './pin'
import { drawStreetMap } from './street-map'

/** Draws a map as SVG. Like the real maps service, returns no map for a query without an API key. */
export function drawStaticMap(query: URLSearchParams): string | undefined {
  const [lat = Number.NaN, lng = Number.NaN] = (query.get('center') ?? '').split(',').map(Number)
  const [width = 0, height = 0] = (query.get('size') ?? '').split('x').map(Number)
  if (!query.get('key') || Number.isNaN(lat + lng) || !(width * height)) return undefined
  const map = drawStreetMap({
    center: { lat, lng },
    zoom: Number(query.get('zoom')),
    width,
    height,
  })
  const pin = query.has('markers')
    ? `<g transform="translate(${width / 2 - 13} ${height / 2 - 36})">${PIN_SHAPES}</g>`
    : ''
  return map.replace('</svg>', `${pin}</svg>`)
}
