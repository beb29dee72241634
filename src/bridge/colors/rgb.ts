/** Red, green and blue, from 0 to 255. */
export type Rgb = readonly number[]

export const WHITE: Rgb = [255, 255, 255]
export const BLACK: Rgb = [0, 0, 0]

let pen: CanvasRenderingContext2D | null | undefined

/** A colour's parts, or nothing for a text that is no colour. A see-through one is taken on white. */
export function rgbOf(color: string): Rgb | undefined {
  if (color === 'white') return WHITE
  if (color === 'black') return BLACK
  return fromDigits(color) ?? fromBrowser(color)
}

export function hexOf(rgb: Rgb): string {
  return `#${rgb.map(part => part.toString(16).padStart(2, '0')).join('')}`
}

export function mix(one: Rgb, other: Rgb, share: number): Rgb {
  return one.map((part, at) => Math.round(part + (other[at]! - part) * share))
}

export function contrast(one: Rgb, other: Rgb): number {
  return luminanceContrast(luminance(one), luminance(other))
}

export function luminanceContrast(one: number, other: number) {
  const ratio = (one + 0.05) / (other + 0.05)
  return ratio < 1 ? 1 / ratio : ratio
}

/** White on dark grounds, black on light ones. */
export function blackOrWhiteOn(ground: Rgb): Rgb {
  return contrast(ground, WHITE) > contrast(ground, BLACK) ? WHITE : BLACK
}

/** The store's ground where it can be read on a fill, as if cut out of it; else white or black. */
export function textColorOn(color: Rgb, ground: Rgb): Rgb {
  return contrast(color, ground) >= 4.5 ? ground : blackOrWhiteOn(color)
}

/** How much light each step of a channel gives. Sheets are written often, and powers take time. */
const LIGHT = Array.from({ length: 256 }, (_, step) => {
  const part = step / 255
  return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4
})

/** How light a colour is to the eye, from 0 to 1. */
export function luminance([red, green, blue]: Rgb) {
  return 0.2126 * LIGHT[red!]! + 0.7152 * LIGHT[green!]! + 0.0722 * LIGHT[blue!]!
}

function fromDigits(color: string): Rgb | undefined {
  const digits = color.match(/^#(?:([\da-f]{2}){3}|[\da-f]{3})$/i)?.[0].slice(1)
  if (!digits) return undefined
  const size = digits.length / 3
  return [0, 1, 2].map(channel => {
    const part = digits.slice(channel * size, (channel + 1) * size)
    return Number.parseInt(size === 1 ? part + part : part, 16)
  })
}

/** A browser's pen takes any colour and tells it in digits, or as "rgba(…)" when it is see-through. */
function fromBrowser(color: string): Rgb | undefined {
  const text = written(color, 'black')
  // What is no colour leaves the pen as it was.
  if (text !== written(color, 'white')) return undefined
  const [red, green, blue, opacity] = text.match(/[\d.]+/g)?.map(Number) ?? []
  if (!text.startsWith('rgba')) return fromDigits(text)
  return mix(WHITE, [red!, green!, blue!], opacity!)
}

function written(color: string, before: string) {
  pen ??= document.createElement('canvas').getContext('2d')
  if (!pen) return ''
  pen.fillStyle = before
  pen.fillStyle = color
  return String(pen.fillStyle)
}
