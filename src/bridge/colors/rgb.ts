/** Red, green and blue, from 0 to 255. */
export type Rgb = readonly number[]

export const WHITE: Rgb = [255, 255, 255]
export const BLACK: Rgb = [0, 0, 0]

let canvas: CanvasRenderingContext2D | null | undefined

/**
 * Reads a CSS colour, but not newer kinds like `oklch()`. A see-through colour is mixed with white. Returns
 * undefined for other texts.
 */
export function rgbOf(color: string): Rgb | undefined {
  if (color === 'white') return WHITE
  if (color === 'black') return BLACK
  return parseHex(color) ?? parseWithCanvas(color)
}

export function hexOf(rgb: Rgb): string {
  return `#${rgb.map(part => part.toString(16).padStart(2, '0')).join('')}`
}

/** Mixes two colours. `share` says how much of the second colour to take, from 0 to 1. */
export function mix(first: Rgb, second: Rgb, share: number): Rgb {
  return first.map((part, index) => Math.round(part + (second[index]! - part) * share))
}

export function contrast(first: Rgb, second: Rgb): number {
  return luminanceContrast(luminance(first), luminance(second))
}

export function luminanceContrast(first: number, second: number) {
  const ratio = (first + 0.05) / (second + 0.05)
  return ratio < 1 ? 1 / ratio : ratio
}

/** Black or white, whichever can be read better on a background. */
export function blackOrWhiteOn(background: Rgb): Rgb {
  return contrast(background, WHITE) > contrast(background, BLACK) ? WHITE : BLACK
}

/**
 * The colour for a button's text: the background colour of the store's screens if it can be read on the
 * button, and otherwise black or white.
 */
export function textColorOn(button: Rgb, background: Rgb): Rgb {
  return contrast(button, background) >= 4.5 ? background : blackOrWhiteOn(button)
}

/** The brightness, from 0 to 1, of each value of red, green or blue. A table, because `**` is slow. */
const CHANNEL_BRIGHTNESS = Array.from({ length: 256 }, (_, value) => {
  const part = value / 255
  return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4
})

/** How light a colour looks, from 0 to 1. */
export function luminance([red, green, blue]: Rgb) {
  return (
    0.2126 * CHANNEL_BRIGHTNESS[red!]! +
    0.7152 * CHANNEL_BRIGHTNESS[green!]! +
    0.0722 * CHANNEL_BRIGHTNESS[blue!]!
  )
}

function parseHex(color: string): Rgb | undefined {
  const digits = color.match(/^#(?:([\da-f]{2}){3}|[\da-f]{3})$/i)?.[0].slice(1)
  if (!digits) return undefined
  const size = digits.length / 3
  return [0, 1, 2].map(channel => {
    const part = digits.slice(channel * size, (channel + 1) * size)
    return Number.parseInt(size === 1 ? part + part : part, 16)
  })
}

/** Reads a colour like "gold" or "hsl(40 80% 50%)" with the help of a canvas. */
function parseWithCanvas(color: string): Rgb | undefined {
  const text = toCanvasColor(color, 'black')
  // For an invalid colour, `toCanvasColor` returns black the first time and white the second time.
  if (text !== toCanvasColor(color, 'white')) return undefined
  const [red, green, blue, opacity] = text.match(/[\d.]+/g)?.map(Number) ?? []
  if (!text.startsWith('rgba')) return parseHex(text)
  return mix(WHITE, [red!, green!, blue!], opacity!)
}

/**
 * Writes a colour as a canvas does: "#rrggbb", or "rgba(…)" if the colour is see-through. Returns the
 * fallback for an invalid colour.
 */
function toCanvasColor(color: string, fallback: string) {
  canvas ??= document.createElement('canvas').getContext('2d')
  if (!canvas) return ''
  canvas.fillStyle = fallback
  canvas.fillStyle = color
  return String(canvas.fillStyle)
}
