import type { Product } from '../shop/products'
import { type Label, labels, ownColors } from './labels'
import { motifs } from './motifs'
import { gradient, SANS, shade, svg, text } from './paint'
import { glassOf, type Vessel, vesselOf } from './vessels'

/** A product on white, as a store would photograph it. */
export function productPicture(product: Product, height: number): string {
  const label = { ...labels[product.maker]!, ...ownColors[product.id] }
  const content = product.kind === 'gift_card' ? giftCard(label) : bottle(product, label)
  return svg(300, 400, content, height / 400)
}

function bottle(product: Product, label: Label): string {
  const vessel = vesselOf(product)
  const isCan = vessel.closure === 'lid'
  const { glass, drink } = isCan ? { glass: '#c9ced1' } : glassOf(product)
  const { half, path } = vessel
  return `<defs>
${gradient('glass', [
  [0, shade(glass, -0.45)],
  [0.1, shade(glass, -0.1)],
  [0.24, shade(glass, 0.22)],
  [0.42, glass],
  [0.78, shade(glass, -0.2)],
  [0.93, shade(glass, -0.48)],
  [1, shade(glass, -0.3)],
])}
${
  drink
    ? gradient('drink', [
        [0, shade(drink, -0.3)],
        [0.2, shade(drink, 0.16)],
        [0.5, drink],
        [0.9, shade(drink, -0.24)],
        [1, shade(drink, -0.36)],
      ])
    : ''
}
${gradient('round', [
  [0, '#000000', 0.34],
  [0.16, '#000000', 0.05],
  [0.3, '#ffffff', 0.16],
  [0.48, '#ffffff', 0],
  [0.8, '#000000', 0.1],
  [1, '#000000', 0.42],
])}
${gradient('cap', [
  [0, shade(label.cap, -0.45)],
  [0.25, shade(label.cap, 0.28)],
  [0.5, label.cap],
  [1, shade(label.cap, -0.5)],
])}
${gradient('metal', [
  [0, '#7d8487'],
  [0.2, '#f4f6f7'],
  [0.5, '#c3c9cc'],
  [1, '#6d7478'],
])}
<radialGradient id="shadow"><stop offset="0" stop-color="#000" stop-opacity=".32"/><stop offset="1" stop-color="#000" stop-opacity="0"/></radialGradient>
<clipPath id="body"><path d="${path}"/></clipPath>
</defs>
<g transform="translate(150 0)">
<ellipse cy="387" rx="${half * 1.35}" ry="8" fill="url(#shadow)"/>
<path d="${path}" fill="url(#glass)"/>
${drink ? drinkIn(vessel) : ''}
<g clip-path="url(#body)">${labelOn(product, label, vessel)}</g>
${isCan ? '' : shine(vessel)}
${closure(vessel, label)}
</g>`
}

/** Clear glass shows a thick bottom, and the drink up to the neck. */
function drinkIn({ path, neck, half }: Vessel): string {
  const scale = (half - 3.5) / half
  return `<clipPath id="level"><rect x="-100" y="${neck.bottom + 22}" width="200" height="${380 - neck.bottom - 29}"/></clipPath>
<g clip-path="url(#level)"><path transform="scale(${scale} 1)" d="${path}" fill="url(#drink)"/></g>`
}

/** The window of the studio, on the left of the glass. */
function shine({ half, neck, label }: Vessel): string {
  const x = -half * 0.72
  const top = label[0] - 14
  return `<path d="M${x} 374V${top}Q${x} ${top - 34} ${-neck.half * 0.5} ${neck.bottom + 16}" fill="none" stroke="#fff" stroke-opacity=".38" stroke-width="${half * 0.1}" stroke-linecap="round"/>
<path d="M${half * 0.86} 370V${top + 4}" stroke="#fff" stroke-opacity=".2" stroke-width="2.5" stroke-linecap="round"/>`
}

function closure({ closure, neck }: Vessel, { cap }: Label): string {
  const { top, bottom, half } = neck
  const block = (x: number, from: number, to: number, fill = 'url(#cap)', round = 2) =>
    `<rect x="${-x}" y="${from}" width="${2 * x}" height="${to - from}" rx="${round}" fill="${fill}"/>`
  switch (closure) {
    case 'foil':
      return `${block(half + 0.7, top, bottom)}${block(half + 1.9, top + 4, top + 13)}<path d="M${-half} ${bottom - 5}H${half}" stroke="${shade(cap, 0.35)}" stroke-width="1.4"/>`
    case 'champagne':
      return `<path d="M-15 ${top + 8}Q-15 ${top} 0 ${top}Q15 ${top} 15 ${top + 8}L17.5 ${top + 24}L15.5 ${top + 30}L${half + 2} ${bottom - 8}Q8 ${bottom + 9} 0 ${bottom}Q-9 ${bottom + 11} ${-half - 2} ${bottom - 8}L-15.5 ${top + 30}L-17.5 ${top + 24}Z" fill="url(#cap)"/><path d="M-17 ${top + 25}H17" stroke="${shade(cap, -0.4)}" stroke-width="1.6"/><circle cy="${bottom - 22}" r="5.5" fill="none" stroke="${shade(cap, 0.45)}" stroke-width="1.3"/>`
    case 'stopper':
      return `${block(half - 3, bottom - 14, bottom + 2, '#d8b384', 0)}${block(half + 5, top, bottom - 10, 'url(#cap)', 4)}${block(half + 2.5, bottom - 4, bottom + 7, 'url(#glass)', 3)}`
    case 'screw cap':
      return `${block(half + 2, top, bottom, 'url(#cap)', 3)}<path d="M${-half - 2} ${bottom - 8}H${half + 2}M${-half - 2} ${top + 7}H${half + 2}" stroke="${shade(cap, -0.35)}" stroke-width="1.1"/>`
    case 'crown cap':
      return `<path d="M${-half - 2} ${bottom}L${-half - 1} ${top + 4}Q0 ${top - 5} ${half + 1} ${top + 4}L${half + 2} ${bottom}Z" fill="url(#cap)"/><path d="M${-half - 1} ${bottom - 1}H${half + 1}" stroke="${shade(cap, -0.4)}" stroke-width="2" stroke-dasharray="1.6 1.6"/>`
    case 'lid':
      return `${block(half, top, bottom - 1, 'url(#metal)', 3)}<ellipse cy="${top + 1.5}" rx="${half - 3}" ry="2.6" fill="#aab1b4"/>`
  }
}

function labelOn(product: Product, label: Label, vessel: Vessel): string {
  const [top, bottom] = vessel.label
  const wraps = vessel.closure === 'lid' || label.layout === 'band'
  const half = wraps ? vessel.half + 1 : vessel.half * 0.9
  const height = bottom - top
  const paper =
    label.layout === 'arch' && !wraps
      ? `<path d="M${-half} ${bottom}V${top + half * 0.8}A${half} ${half * 0.8} 0 0 1 ${half} ${top + half * 0.8}V${bottom}Z" fill="${label.paper}"/>`
      : `<rect x="${-half}" y="${top}" width="${2 * half}" height="${height}" rx="${wraps ? 0 : 1.5}" fill="${label.paper}"/>`
  const shadow = paper.replace(/fill="[^"]*"/, 'fill="url(#round)"')
  const printed = vessel.closure === 'lid' ? canPrint : layouts[label.layout]
  return `${paper}<g transform="translate(0 ${top})">${printed(product, label, half, height)}</g>${shadow}`
}

type Layout = (product: Product, label: Label, half: number, height: number) => string

const emblem = ({ motif, ink, accent }: Label, x: number, y: number, size: number) =>
  `<g transform="translate(${x} ${y}) scale(${size / 100})">${motifs[motif](ink, accent)}</g>`

const layouts: Record<Label['layout'], Layout> = {
  classic: (product, label, half, height) => {
    const { ink, accent, name, above } = label
    const width = half * 1.66
    return `<rect x="${3.5 - half}" y="3.5" width="${2 * half - 7}" height="${height - 7}" fill="none" stroke="${accent}" stroke-width=".9"/>
${emblem(label, 0, height * 0.22, height * 0.26)}
${above ? text(above.toUpperCase(), 0, height * 0.45, { size: 6, fill: ink, spacing: 1.2, width }) : ''}
${text(name, 0, height * 0.57, { size: 15, fill: ink, width })}
<path d="M${-half * 0.4} ${height * 0.64}H${half * 0.4}" stroke="${accent}" stroke-width=".9"/>
${text(second(product), 0, height * 0.75, { size: 7.6, fill: ink, italic: true, width })}
${text(third(product), 0, height * 0.88, { size: 5.4, fill: accent, font: SANS, spacing: 0.7, width })}`
  },
  arch: (product, label, half, height) => {
    const { ink, accent, name, above } = label
    const width = half * 1.7
    return `${emblem(label, 0, height * 0.29, height * 0.34)}
${above ? text(above, 0, height * 0.57, { size: 7, fill: ink, italic: true, width }) : ''}
${text(name, 0, height * 0.69, { size: 15, fill: ink, weight: 700, width })}
${text(second(product).toUpperCase(), 0, height * 0.81, { size: 5.8, fill: accent, font: SANS, weight: 600, spacing: 0.8, width })}
${text(third(product), 0, height * 0.92, { size: 5.2, fill: ink, font: SANS, spacing: 0.5, width })}`
  },
  block: (product, label, half, height) => {
    const { ink, paper, name, above } = label
    const width = half * 1.7
    return `${emblem(label, 0, height * 0.3, height * 0.44)}
<rect x="${-half}" y="${height * 0.58}" width="${2 * half}" height="${height * 0.24}" fill="${ink}"/>
${text(name.toUpperCase(), 0, height * 0.735, { size: 13, fill: paper, font: SANS, weight: 700, spacing: 0.8, width })}
${text([above, second(product)].filter(Boolean).join(' · '), 0, height * 0.92, { size: 6.4, fill: ink, font: SANS, width })}`
  },
  band: (product, label, half, height) => {
    const { ink, accent, name, above } = label
    const width = half * 1.6
    return `<path d="M${-half} 5H${half}M${-half} ${height - 5}H${half}" stroke="${accent}" stroke-width="2.4"/>
${emblem(label, 0, height * 0.29, height * 0.32)}
${above ? text(above, 0, height * 0.55, { size: 7, fill: ink, italic: true, width }) : ''}
${text(name, 0, height * 0.69, { size: 16, fill: ink, weight: 700, width })}
${text(second(product).toUpperCase(), 0, height * 0.85, { size: 6, fill: accent, font: SANS, weight: 600, spacing: 0.9, width })}`
  },
  plain: (product, label, half, height) => {
    const { ink, accent, name, above } = label
    const width = half * 1.66
    return `${emblem(label, 0, height * 0.24, height * 0.24)}
${text([above, name].filter(Boolean).join(' '), 0, height * 0.56, { size: 13, fill: ink, width, spacing: 0.3 })}
<circle cy="${height * 0.655}" r="1.4" fill="${accent}"/>
${text(second(product), 0, height * 0.77, { size: 7, fill: ink, font: SANS, width })}
${text(third(product), 0, height * 0.9, { size: 5.2, fill: accent, font: SANS, spacing: 0.6, width })}`
  },
}

/** A can is printed all around. */
const canPrint: Layout = (product, label, half, height) => {
  const { ink, accent, paper, name } = label
  const own = product.name.replace(/^\S+ /, '').replace(/ (Hazy IPA|Lager|Porter|Dry Cider)$/, '')
  const width = half * 1.55
  return `<rect x="${-half}" y="${height * 0.78}" width="${2 * half}" height="${height * 0.22}" fill="${ink}"/>
<path d="M${-half} ${height * 0.78}q${half / 4}-12 ${half / 2} 0t${half / 2} 0t${half / 2} 0t${half / 2} 0V${height * 0.8}H${-half}Z" fill="${ink}"/>
${text(name.toUpperCase(), 0, height * 0.1, { size: 10, fill: ink, font: SANS, weight: 700, spacing: 2, width })}
${emblem(label, 0, height * 0.34, Math.min(height * 0.4, half * 1.35))}
${text(own, 0, height * 0.66, { size: 22, fill: ink, weight: 700, width })}
${text((product.varietal ?? '').toUpperCase(), 0, height * 0.9, { size: 10, fill: accent === ink ? paper : accent, font: SANS, weight: 700, spacing: 1.6, width })}`
}

/** What the bottle holds: "Barolo" rather than the grape, when the name says so. */
function second({ name, maker, varietal }: Product): string {
  const rest = name.startsWith(maker) ? name.slice(maker.length).trim() : ''
  return rest || varietal || name
}

function third({ region = '', country = '', options }: Product): string {
  return [region || country, options[0]?.vintage].filter(Boolean).join('  ').toUpperCase()
}

function giftCard(label: Label): string {
  const { paper, ink, accent, name } = label
  return `<defs>${gradient(
    'card',
    [
      [0, shade(paper, 0.12)],
      [1, shade(paper, -0.25)],
    ],
    35,
  )}<radialGradient id="shadow"><stop offset="0" stop-opacity=".3"/><stop offset="1" stop-opacity="0"/></radialGradient></defs>
<ellipse cx="150" cy="302" rx="130" ry="12" fill="url(#shadow)"/>
<g transform="rotate(-5 150 200)"><rect x="24" y="118" width="252" height="160" rx="13" fill="url(#card)"/>
<path d="M210 118V278M24 162H276" stroke="${accent}" stroke-width="9"/>
<path d="M210 162C180 118 156 142 210 162C264 142 240 118 210 162Z" fill="none" stroke="${accent}" stroke-width="8" stroke-linejoin="round"/>
${text(name, 44, 222, { size: 21, fill: ink, anchor: 'start', width: 150 })}
${text('GIFT CARD', 44, 246, { size: 10, fill: accent, font: SANS, spacing: 3, anchor: 'start' })}</g>`
}
