/** Mixes a "#rrggbb" colour with white (an amount up to 1) or with black (down to -1). */
export function adjustBrightness(color: string, amount: number): string {
  // An amount of 0 picks black here, but the factor below is then 0 too and the colour stays the
  // same.
  const target = amount > 0 ? 255 : 0
  const mixed = [1, 3, 5].map(offset => {
    // For '#8f3b2e' and 0.18 the red channel is 143, and 143 + 112 * 0.18 rounds to 163, or "a3".
    const channel = Number.parseInt(color.slice(offset, offset + 2), 16)
    return Math.round(channel + (target - channel) * Math.abs(amount))
      .toString(16)
      .padStart(2, '0')
  })
  return `#${mixed.join('')}`
}

export function gradient(
  id: string,
  stops: [offset: number, color: string, opacity?: number][],
  turn = 0,
) {
  const rows = stops.map(
    ([offset, color, opacity = 1]) =>
      `<stop offset="${offset}" stop-color="${color}" stop-opacity="${opacity}"/>`,
  )
  return `<linearGradient id="${id}" gradientTransform="rotate(${turn})">${rows.join('')}</linearGradient>`
}

function escapeText(text: string): string {
  // The ampersand has to go first, or the one in "&lt;" would be escaped again.
  return text.replaceAll('&', '&amp;').replaceAll('<', '&lt;')
}

/**
 * The font names have single quotes because svgText puts the list into an attribute with double
 * quotes.
 */
const SERIF = "Georgia, 'Times New Roman', 'Liberation Serif', serif"
export const SANS = "'Helvetica Neue', Arial, 'Liberation Sans', sans-serif"

interface TextStyle {
  size: number
  fill: string
  font?: string
  weight?: number
  letterSpacing?: number
  italic?: boolean
  anchor?: 'start' | 'middle' | 'end'
  /** A longer text gets smaller letters. */
  maxWidth?: number
}

export function svgText(content: string, x: number, y: number, style: TextStyle): string {
  const {
    fill,
    font = SERIF,
    weight = 400,
    letterSpacing = 0,
    italic,
    anchor = 'middle',
    maxWidth,
  } = style
  const letters = content.length
  // An estimate from the number of letters, as no font is measured: 10 letters of size 15 at
  // normal weight count as 81 units.
  const natural = letters * (style.size * (weight > 500 ? 0.6 : 0.54) + letterSpacing)
  const size = maxWidth && natural > maxWidth ? (style.size * maxWidth) / natural : style.size
  // Letter spacing shrinks in step with the letters, so the estimated width comes down to maxWidth
  // exactly.
  return `<text x="${x}" y="${y}" font-family="${font}" font-size="${size.toFixed(2)}" font-weight="${weight}" letter-spacing="${(letterSpacing * size) / style.size}" ${italic ? 'font-style="italic" ' : ''}text-anchor="${anchor}" fill="${fill}">${escapeText(content)}</text>`
}

export function svg(width: number, height: number, content: string, scale = 1): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width * scale}" height="${height * scale}" viewBox="0 0 ${width} ${height}">${content}</svg>`
}
