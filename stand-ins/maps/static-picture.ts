import { PIN } from './pin'
import { streetMap } from './street-map'

/** A map as a picture, with one pin in its middle. Without a key there is none. */
export function staticPicture(asked: URLSearchParams): string | undefined {
  const [lat = Number.NaN, lng = Number.NaN] = (asked.get('center') ?? '').split(',').map(Number)
  const [width = 0, height = 0] = (asked.get('size') ?? '').split('x').map(Number)
  if (!asked.get('key') || Number.isNaN(lat + lng) || !(width * height)) return undefined
  const map = streetMap({ center: { lat, lng }, zoom: Number(asked.get('zoom')), width, height })
  const marked = asked.has('markers')
    ? `<g transform="translate(${width / 2 - 13} ${height / 2 - 36})">${PIN}</g>`
    : ''
  return map.replace('</svg>', `${marked}</svg>`)
}
