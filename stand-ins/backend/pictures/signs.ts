/*
 * Builds SVG pictures as strings: store logos and storefronts, maker logos, payment cards,
 * barcodes and cocktails. Apart from the barcode, each takes colours or artwork from a table by
 * name, fills them into markup with fixed coordinates and hands that to `svg` with the picture's
 * width and height. The functions for stores, makers and cocktails return undefined for a name
 * without an entry, which `findResource` turns into no resource. Cards and barcodes are drawn for
 * whatever text they get. Nothing is kept between calls.
 */
import { labels } from './labels'
import { motifs } from './motifs'
import { adjustBrightness, gradient, SANS, svg, svgText } from './paint'

/** How each store's logo and building look. */
const storeLooks: Record<
  string,
  { town: string; color: string; sky: string; motif: 'bird' | 'anchor' }
> = {
  providence: { town: 'PROVIDENCE', color: '#7a1f3d', sky: '#e9dfd0', motif: 'bird' },
  newport: { town: 'NEWPORT', color: '#1f5673', sky: '#d9e6ea', motif: 'anchor' },
}

export function drawStoreLogo(name: string): string | undefined {
  const look = storeLooks[name]
  if (!look) return undefined
  const { town, color, motif } = look
  // The disc has its centre at x = 56 and a radius of 46, so it ends at x = 102. Both texts are
  // anchored at their start, just right of it, and grow away from it however long the town's name
  // is.
  return svg(
    420,
    120,
    `<g transform="translate(56 60)"><circle r="46" fill="${color}"/><g transform="scale(.56)">${motifs[motif]('#fbf3e4', '#d9a95a')}</g></g>
${svgText('Tarrow & Finch', 118, 64, { size: 38, fill: color, anchor: 'start' })}
${svgText(town, 120, 90, { size: 13, fill: adjustBrightness(color, 0.25), font: SANS, letterSpacing: 5, anchor: 'start' })}`,
  )
}

export function drawStoreBuilding(name: string): string | undefined {
  const look = storeLooks[name]
  if (!look) return undefined
  const { color, sky, town } = look
  const glass = '#f7e3b0'
  // Here `x` is the bottle's middle, because the path runs from -14 to 14. The path's base is at y
  // = 0, so the translation stands the bottle on the shelf line at y = 306, with its top at 242.
  const bottle = (x: number, fill: string) =>
    `<path transform="translate(${x} 306)" d="M-4-64H4V-44Q14-38 14-26V0H-14V-26Q-14-38-4-44Z" fill="${fill}"/>`
  // `x` is the left edge. The bottles' middles are at x + 28 to x + 184 in steps of 39, so with 14
  // on either side they stay within the width of 210. The windows at 112 and 478 mirror each other
  // around the middle of the picture, since 478 + 210 = 800 - 112.
  const window = (x: number) => `<rect x="${x}" y="176" width="210" height="140" fill="${glass}"/>
${['#25301f', '#8f3b2e', '#c9a24c', '#2f4a3c', '#b4601f'].map((fill, index) => bottle(x + 28 + index * 39, fill)).join('')}
<path d="M${x} 306H${x + 210}" stroke="${adjustBrightness(color, -0.4)}" stroke-width="6"/><path d="M${x + 105} 176V316" stroke="${adjustBrightness(color, -0.3)}" stroke-width="4"/>
<path d="M${x + 14} 300L${x + 74} 180H${x + 104}L${x + 44} 300Z" fill="#fff" opacity=".22"/>`
  // The awning: 14 stripes of 44.3 cover x = 90 to 710.2, almost the whole wall from 84 to 716.
  // The arc's radius of 22.15 is half a stripe, which rounds off the lower end. If you change the
  // number of stripes, change the width in all three places.
  const stripes = Array.from({ length: 14 }, (_, index) => {
    const x = 90 + index * 44.3
    const fill = index % 2 ? '#fbf3e4' : color
    return `<path d="M${x} 132h44.3v34a22.15 14 0 0 1-44.3 0Z" fill="${fill}"/>`
  })
  // SVG paints in the order of the markup, so the order here is the depth: sky, neighbouring
  // houses, wall, windows, door, then the awning over their upper edges. The town's name comes
  // last because it stands on the door. The name 'sky' has to match `url(#sky)`.
  return svg(
    800,
    400,
    `<defs>${gradient(
      'sky',
      [
        [0, adjustBrightness(sky, 0.4)],
        [1, sky],
      ],
      90,
    )}</defs>
<rect width="800" height="400" fill="url(#sky)"/>
<rect x="0" y="46" width="96" height="330" fill="${adjustBrightness(sky, -0.16)}"/><rect x="706" y="20" width="94" height="356" fill="${adjustBrightness(sky, -0.12)}"/>
<rect x="84" y="30" width="632" height="346" fill="${adjustBrightness(color, -0.18)}"/><rect x="74" y="22" width="652" height="14" fill="${adjustBrightness(color, -0.4)}"/>
<rect x="106" y="54" width="588" height="60" fill="${adjustBrightness(color, -0.42)}"/>
${svgText('Tarrow & Finch', 400, 96, { size: 40, fill: '#f3d9a0' })}
${window(112)}${window(478)}
<rect x="344" y="160" width="112" height="216" fill="${adjustBrightness(color, -0.5)}"/><rect x="358" y="176" width="84" height="120" fill="${glass}"/><circle cx="436" cy="318" r="5" fill="#d9a95a"/>
<rect x="372" y="214" width="56" height="24" rx="3" fill="#fbf3e4"/>${svgText('OPEN', 400, 231, { size: 14, fill: color, font: SANS, weight: 700, letterSpacing: 1 })}
${stripes.join('')}
<rect y="376" width="800" height="24" fill="${adjustBrightness(sky, -0.35)}"/>
${svgText(town, 400, 348, { size: 10, fill: '#f3d9a0', font: SANS, letterSpacing: 3 })}`,
  )
}

export function drawMakerLogo(maker: string): string | undefined {
  const label = labels[maker]
  if (!label) return undefined
  const { motif, paper, ink, accent, name, wordAboveName = '' } = label
  return svg(
    320,
    320,
    `<rect width="320" height="320" rx="18" fill="${paper}"/><g transform="translate(160 118) scale(1.3)">${motifs[motif](ink, accent)}</g>
${svgText(wordAboveName, 160, 214, { size: 18, fill: ink, italic: true })}${svgText(name, 160, 250, { size: 36, fill: ink, maxWidth: 270 })}`,
  )
}

/**
 * Draws a card for an unknown type too, with the type itself in capitals as its text, so unlike
 * the logos it never returns undefined.
 */
export function drawPaymentCard(type: string): string {
  const color = { visa: '#27407a', mastercard: '#8a3324', amex: '#2f7a73', discover: '#b56a24' }[
    type
  ]
  // Types are matched in lower case: "visa" gets its own colour, while "VISA" or an unlisted type
  // gets this grey.
  const face = color ?? '#4a4f57'
  return svg(
    96,
    60,
    `<defs>${gradient(
      'face',
      [
        [0, adjustBrightness(face, 0.2)],
        [1, adjustBrightness(face, -0.2)],
      ],
      30,
    )}</defs><rect width="96" height="60" rx="7" fill="url(#face)"/><rect x="10" y="14" width="15" height="11" rx="2" fill="#e3c27a"/>
${svgText(type.toUpperCase(), 86, 49, { size: 13, fill: '#fff', font: SANS, weight: 700, anchor: 'end', maxWidth: 74 })}`,
  )
}

/** Draws a made-up barcode: the bars follow the digits, but no scanner can read them. */
export function drawBarcode(digits: string): string {
  // The extra 0 at each end adds a pair of bars there, so even an empty text gives bars. Up to 13
  // digits fit: the last pair then starts at 12 + 14 * 18 = 264 and ends at 277 at most, within
  // the width of 280.
  const bars = [...`0${digits}0`].flatMap((digit, index) => {
    // A 0 or a character that isn't a digit counts as 1. A 7 gives bars of 1 + 3 = 4 and 1 + 1 * 2
    // = 3. The widths reach at most 4 and 5, so the bars of a pair, 8 apart, never touch each
    // other or the next pair, 18 further on.
    const value = Number(digit) || 1
    const x = 12 + index * 18
    return [
      `<rect x="${x}" y="10" width="${1 + (value % 4)}" height="80"/>`,
      `<rect x="${x + 8}" y="10" width="${1 + (value % 3) * 2}" height="80"/>`,
    ]
  })
  return svg(280, 100, `<rect width="280" height="100" fill="#fff"/>${bars.join('')}`)
}

/**
 * Fragments for the 300 by 340 canvas of `drawCocktail`, which adds the background and the shadow
 * at y = 304. A new glass should be centred on x = 150 and end near y = 300 to stand on that
 * shadow.
 */
const cocktails: Record<string, string> = {
  highball:
    '<path d="M110 70H190L182 300H118Z" fill="#eef6f3"/><path d="M113 120H187L181 294H119Z" fill="#d9ecdf"/><g fill="#fff" opacity=".8"><rect x="122" y="130" width="30" height="30" rx="4" transform="rotate(12 137 145)"/><rect x="148" y="168" width="30" height="30" rx="4" transform="rotate(-14 163 183)"/><rect x="124" y="206" width="30" height="30" rx="4"/></g><circle cx="188" cy="72" r="24" fill="#7fae5a"/><circle cx="188" cy="72" r="18" fill="#dcebb5"/>',
  rocks:
    '<path d="M84 150H216L206 300H94Z" fill="#f2efe8"/><path d="M89 208H211L205 290H95Z" fill="#c4702a"/><rect x="120" y="176" width="62" height="62" rx="7" fill="#fff" opacity=".72" transform="rotate(9 150 206)"/><path d="M196 142q34 4 22 40q-8 16-16 6" fill="none" stroke="#e58a2b" stroke-width="10" stroke-linecap="round"/>',
  coupe:
    '<path d="M70 110H230Q222 196 150 196Q78 196 70 110Z" fill="#f3f5ee"/><path d="M78 132H222Q210 188 150 188Q90 188 78 132Z" fill="#dfe39a"/><path d="M147 194h6v96h-6Z" fill="#dfe5e2"/><ellipse cx="150" cy="294" rx="44" ry="8" fill="#dfe5e2"/><path d="M70 110H120" stroke="#fff" stroke-width="8" stroke-dasharray="3 2"/><path d="M206 84a26 26 0 0 1 26 44Z" fill="#7fae5a"/>',
}

export function drawCocktail(glass: string): string | undefined {
  const art = cocktails[glass]
  if (!art) return undefined
  return svg(
    300,
    340,
    `<rect width="300" height="340" fill="#e9d9c3"/><circle cx="150" cy="170" r="132" fill="#f4e9d8"/><ellipse cx="150" cy="304" rx="84" ry="10" fill="#000" opacity=".14"/>${art}`,
  )
}
