/** Texts of the usual size need at least this much contrast. */
const ENOUGH = 4.5

type Rgb = readonly number[]

const WHITE: Rgb = [255, 255, 255]
const BLACK: Rgb = [0, 0, 0]

/**
 * The wanted text colour where it can be read on a background; otherwise white or black, the one
 * that comes closer if it can be read. Colours that are neither hexadecimal nor white or black are
 * taken as wanted.
 */
export function legibleOn(background: string, text: string): string {
  const behind = rgbOf(background)
  const wanted = rgbOf(text)
  if (!behind || !wanted || contrast(behind, wanted) >= ENOUGH) return text
  if (luminance(wanted) > luminance(behind))
    return contrast(behind, WHITE) >= ENOUGH ? 'white' : 'black'
  return contrast(behind, BLACK) >= ENOUGH ? 'black' : 'white'
}

/** White or black, whichever can be read on a background. */
export function textOn(background: string): string {
  if (rgbOf(background)) return legibleOn(background, 'white')
  const light = 'clamp(0, (.179 - .2126 * r - .7152 * g - .0722 * b) * 9999, 1)'
  return `color(from ${background} srgb-linear ${light} ${light} ${light})`
}

/** A store's colour as a text on a background: darker or lighter, but no more than it takes. */
export function shadeOn(background: string, color: string): string {
  const behind = rgbOf(background)
  const wanted = rgbOf(color)
  if (!behind || !wanted) return color
  const end = contrast(behind, WHITE) > contrast(behind, BLACK) ? 255 : 0
  let shade = wanted
  for (let share = 0.05; contrast(behind, shade) < ENOUGH; share += 0.05)
    shade = wanted.map(channel => Math.round(channel + (end - channel) * share))
  return shade === wanted ? color : `rgb(${shade.join(' ')})`
}

function contrast(one: Rgb, other: Rgb) {
  const [dark, light] = [luminance(one), luminance(other)].sort((a, b) => a - b)
  return (light! + 0.05) / (dark! + 0.05)
}

/** How light a colour is to the eye, from 0 to 1. */
function luminance(rgb: Rgb) {
  const [red, green, blue] = rgb.map(channel => {
    const part = channel / 255
    return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red! + 0.7152 * green! + 0.0722 * blue!
}

function rgbOf(color: string): Rgb | undefined {
  if (color === 'white') return WHITE
  if (color === 'black') return BLACK
  const digits = color.match(/^#(?:([\da-f]{2}){3}|[\da-f]{3})$/i)?.[0].slice(1)
  if (!digits) return undefined
  const size = digits.length / 3
  return [0, 1, 2].map(channel => {
    const part = digits.slice(channel * size, (channel + 1) * size)
    return Number.parseInt(size === 1 ? part + part : part, 16)
  })
}
