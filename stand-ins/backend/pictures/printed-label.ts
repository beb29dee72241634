/*
 * Draws a label's paper and print on a vessel, as SVG in the vessel's own coordinates with x = 0
 * in the middle. drawLabel derives the paper's size from the vessel and passes half its width and
 * its height to one drawer: drawCanText for a vessel with a lid, otherwise the function that
 * layouts has for the label. Drawers count y from the label's top edge and place things at
 * fractions of the height, so one layout fits labels of different sizes. Text that depends on the
 * product comes mostly from nameWithoutMaker and originAndVintage.
 */
import type { Product } from '../shop/products'
import type { BottleLabel } from './labels'
import { motifs } from './motifs'
import { SANS, svgText } from './paint'
import type { Vessel } from './vessels'

export function drawLabel(product: Product, label: BottleLabel, vessel: Vessel): string {
  const [top, bottom] = vessel.labelEdges
  const wraps = vessel.closure === 'lid' || label.layout === 'band'
  // A wrapping label goes 1 unit past the vessel on each side, so no edge of it shows. Others
  // leave a tenth free: a halfWidth of 40 gives 41 or 36.
  const half = wraps ? vessel.halfWidth + 1 : vessel.halfWidth * 0.9
  const height = bottom - top
  // The arch is half an ellipse above straight sides. With a half of 36 the sides end 28.8 below
  // the top, and the curve's highest point just touches it.
  const paper =
    label.layout === 'arch' && !wraps
      ? `<path d="M${-half} ${bottom}V${top + half * 0.8}A${half} ${half * 0.8} 0 0 1 ${half} ${top + half * 0.8}V${bottom}Z" fill="${label.paper}"/>`
      : `<rect x="${-half}" y="${top}" width="${2 * half}" height="${height}" rx="${wraps ? 0 : 1.5}" fill="${label.paper}"/>`
  // The same shape again with another fill. Painted last, it shades the print together with the
  // paper. The id "round" isn't defined here, so the drawing around the label has to define it.
  const shadow = paper.replace(/fill="[^"]*"/, 'fill="url(#round)"')
  const printed = vessel.closure === 'lid' ? drawCanText : layouts[label.layout]
  return `${paper}<g transform="translate(0 ${top})">${printed(product, label, half, height)}</g>${shadow}`
}

type LayoutDrawer = (product: Product, label: BottleLabel, half: number, height: number) => string

/**
 * The size is what 100 units of the motif become: 24 gives a scale of 0.24, which thins the
 * motif's strokes as well.
 */
const emblem = ({ motif, ink, accent }: BottleLabel, x: number, y: number, size: number) =>
  `<g transform="translate(${x} ${y}) scale(${size / 100})">${motifs[motif](ink, accent)}</g>`

/**
 * The y values of texts are baselines. Each drawer limits its lines to a width below the paper's
 * full 2 * half, so that long names shrink before they reach the edge.
 */
const layouts: Record<BottleLabel['layout'], LayoutDrawer> = {
  // With a half of 36, the text may be 59.76 wide inside a frame of 65.
  classic: (product, label, half, height) => {
    const { ink, accent, name, wordAboveName } = label
    const width = half * 1.66
    return `<rect x="${3.5 - half}" y="3.5" width="${2 * half - 7}" height="${height - 7}" fill="none" stroke="${accent}" stroke-width=".9"/>
${emblem(label, 0, height * 0.2, height * 0.24)}
${wordAboveName ? svgText(wordAboveName.toUpperCase(), 0, height * 0.42, { size: 6, fill: ink, letterSpacing: 1.2, maxWidth: width }) : ''}
${svgText(name, 0, height * 0.585, { size: 15, fill: ink, maxWidth: width })}
<path d="M${-half * 0.4} ${height * 0.66}H${half * 0.4}" stroke="${accent}" stroke-width=".9"/>
${svgText(nameWithoutMaker(product), 0, height * 0.775, { size: 7.6, fill: ink, italic: true, maxWidth: width })}
${svgText(originAndVintage(product), 0, height * 0.895, { size: 5.4, fill: accent, font: SANS, letterSpacing: 0.7, maxWidth: width })}`
  },
  arch: (product, label, half, height) => {
    const { ink, accent, name, wordAboveName } = label
    const width = half * 1.7
    return `${emblem(label, 0, height * 0.29, height * 0.34)}
${wordAboveName ? svgText(wordAboveName, 0, height * 0.57, { size: 7, fill: ink, italic: true, maxWidth: width }) : ''}
${svgText(name, 0, height * 0.69, { size: 15, fill: ink, weight: 700, maxWidth: width })}
${svgText(nameWithoutMaker(product).toUpperCase(), 0, height * 0.81, { size: 5.8, fill: accent, font: SANS, weight: 600, letterSpacing: 0.8, maxWidth: width })}
${svgText(originAndVintage(product), 0, height * 0.92, { size: 5.2, fill: ink, font: SANS, letterSpacing: 0.5, maxWidth: width })}`
  },
  // The ink strip covers 58% to 82% of the height, and the name on it is printed in the paper's
  // colour. The strip must come before the name, or it would hide it.
  block: (product, label, half, height) => {
    const { ink, paper, name, wordAboveName } = label
    const width = half * 1.7
    return `${emblem(label, 0, height * 0.3, height * 0.44)}
<rect x="${-half}" y="${height * 0.58}" width="${2 * half}" height="${height * 0.24}" fill="${ink}"/>
${svgText(name.toUpperCase(), 0, height * 0.735, { size: 13, fill: paper, font: SANS, weight: 700, letterSpacing: 0.8, maxWidth: width })}
${svgText([wordAboveName, nameWithoutMaker(product)].filter(Boolean).join(' · '), 0, height * 0.92, { size: 6.4, fill: ink, font: SANS, maxWidth: width })}`
  },
  band: (product, label, half, height) => {
    const { ink, accent, name, wordAboveName } = label
    const width = half * 1.6
    return `<path d="M${-half} 5H${half}M${-half} ${height - 5}H${half}" stroke="${accent}" stroke-width="2.4"/>
${emblem(label, 0, height * 0.29, height * 0.32)}
${wordAboveName ? svgText(wordAboveName, 0, height * 0.55, { size: 7, fill: ink, italic: true, maxWidth: width }) : ''}
${svgText(name, 0, height * 0.69, { size: 16, fill: ink, weight: 700, maxWidth: width })}
${svgText(nameWithoutMaker(product).toUpperCase(), 0, height * 0.85, { size: 6, fill: accent, font: SANS, weight: 600, letterSpacing: 0.9, maxWidth: width })}`
  },
  // The small word and the name form one line here, so they shrink together.
  plain: (product, label, half, height) => {
    const { ink, accent, name, wordAboveName } = label
    const width = half * 1.66
    return `${emblem(label, 0, height * 0.24, height * 0.24)}
${svgText([wordAboveName, name].filter(Boolean).join(' '), 0, height * 0.56, { size: 13, fill: ink, maxWidth: width, letterSpacing: 0.3 })}
<circle cy="${height * 0.655}" r="1.4" fill="${accent}"/>
${svgText(nameWithoutMaker(product), 0, height * 0.77, { size: 7, fill: ink, font: SANS, maxWidth: width })}
${svgText(originAndVintage(product), 0, height * 0.9, { size: 5.2, fill: accent, font: SANS, letterSpacing: 0.6, maxWidth: width })}`
  },
}

const drawCanText: LayoutDrawer = (product, label, half, height) => {
  const { ink, accent, paper, name } = label
  // Drops the first word and then a known kind of drink at the end. The second pattern needs a
  // space before the kind, so "Gullhouse Lager" becomes "Lager" and not an empty text.
  const shortName = product.name
    .replace(/^\S+ /, '')
    .replace(/ (Hazy IPA|Lager|Porter|Dry Cider)$/, '')
  const width = half * 1.55
  // The bottom 22% is filled with ink under a wavy edge of four arcs, each half / 2 wide. The
  // varietal is printed on that area, so an accent equal to ink gives way to the paper's colour.
  // The emblem's size is also limited by the width, which keeps it on a narrow can.
  return `<rect x="${-half}" y="${height * 0.78}" width="${2 * half}" height="${height * 0.22}" fill="${ink}"/>
<path d="M${-half} ${height * 0.78}q${half / 4}-12 ${half / 2} 0t${half / 2} 0t${half / 2} 0t${half / 2} 0V${height * 0.8}H${-half}Z" fill="${ink}"/>
${svgText(name.toUpperCase(), 0, height * 0.1, { size: 10, fill: ink, font: SANS, weight: 700, letterSpacing: 2, maxWidth: width })}
${emblem(label, 0, height * 0.34, Math.min(height * 0.4, half * 1.35))}
${svgText(shortName, 0, height * 0.66, { size: 22, fill: ink, weight: 700, maxWidth: width })}
${svgText((product.varietal ?? '').toUpperCase(), 0, height * 0.9, { size: 10, fill: accent === ink ? paper : accent, font: SANS, weight: 700, letterSpacing: 1.6, maxWidth: width })}`
}

/** Returns "Barolo" for "Cascina Vellorotta Barolo", or the grape if nothing follows the maker's name. */
function nameWithoutMaker({ name, maker, varietal }: Product): string {
  // Without the check, a name that doesn't begin with the maker would be cut at a random place.
  // Such a name falls back to the varietal, and to the whole name if there is none.
  const rest = name.startsWith(maker) ? name.slice(maker.length).trim() : ''
  return rest || varietal || name
}

function originAndVintage({ region = '', country = '', options }: Product): string {
  // Only the first option's vintage is shown. Missing parts are filtered out before joining, so a
  // product without a vintage gets just its region or country.
  return [region || country, options[0]?.vintage].filter(Boolean).join('  ').toUpperCase()
}
