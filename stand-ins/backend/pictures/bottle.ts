/*
 * Builds the inner SVG markup of a bottle or can as one string. `drawBottle` first defines the
 * gradients and clip paths, then stacks the fragments of its helpers, which refer to those
 * definitions by id. An id must therefore stay the same in both places. The helpers place
 * everything around x = 0, the vessel's middle axis, and a larger y is further down.
 */
import type { Product } from '../shop/products'
import type { BottleLabel } from './labels'
import { adjustBrightness, gradient } from './paint'
import { drawLabel } from './printed-label'
import { bottleColors, findVessel, type Vessel } from './vessels'

/** Draws a bottle or can, 300 pixels wide and 400 high. */
export function drawBottle(product: Product, label: BottleLabel): string {
  const vessel = findVessel(product)
  const isCan = vessel.closure === 'lid'
  // A can gets no `drink`. Without that colour, both the gradient "drink" and the shape that uses
  // it are left out.
  const { glass, drink } = isCan ? { glass: '#c9ced1' } : bottleColors(product)
  const { halfWidth, path } = vessel
  // Later elements cover earlier ones: the shadow lies at the back, the label covers glass and
  // drink, and the reflection runs over the label. The clip path "body" cuts off whatever part of
  // the label would stick out of the outline. Moving the group by 150, half of the width, puts x =
  // 0 in the middle of the picture.
  return `<defs>
${gradient('glass', [
  [0, adjustBrightness(glass, -0.45)],
  [0.1, adjustBrightness(glass, -0.1)],
  [0.24, adjustBrightness(glass, 0.22)],
  [0.42, glass],
  [0.78, adjustBrightness(glass, -0.2)],
  [0.93, adjustBrightness(glass, -0.48)],
  [1, adjustBrightness(glass, -0.3)],
])}
${
  drink
    ? gradient('drink', [
        [0, adjustBrightness(drink, -0.3)],
        [0.2, adjustBrightness(drink, 0.16)],
        [0.5, drink],
        [0.9, adjustBrightness(drink, -0.24)],
        [1, adjustBrightness(drink, -0.36)],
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
  [0, adjustBrightness(label.capColor, -0.45)],
  [0.25, adjustBrightness(label.capColor, 0.28)],
  [0.5, label.capColor],
  [1, adjustBrightness(label.capColor, -0.5)],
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
<ellipse cy="387" rx="${halfWidth * 1.35}" ry="8" fill="url(#shadow)"/>
<path d="${path}" fill="url(#glass)"/>
${drink ? drawDrink(vessel) : ''}
<g clip-path="url(#body)">${drawLabel(product, label, vessel)}</g>
${isCan ? '' : drawReflection(vessel)}
${drawClosure(vessel, label)}
</g>`
}

/** Draws the drink that clear glass shows, from the neck down to the thick bottom. */
function drawDrink({ path, neck, halfWidth }: Vessel): string {
  // Narrows the outline around x = 0 so that a rim of glass stays visible, 3.5 wide at the widest
  // point. With a half width of 50 the scale is 46.5 / 50 = 0.93.
  const scale = (halfWidth - 3.5) / halfWidth
  // The neck's position cancels out at the lower edge: if the neck ends at 100, the rectangle
  // starts at 122, is 251 high and ends at 373. The clip belongs to the outer group, so the scale
  // of the path doesn't affect it.
  return `<clipPath id="level"><rect x="-100" y="${neck.bottom + 22}" width="200" height="${380 - neck.bottom - 29}"/></clipPath>
<g clip-path="url(#level)"><path transform="scale(${scale} 1)" d="${path}" fill="url(#drink)"/></g>`
}

/** Draws the reflections on the left and right of the glass. */
function drawReflection({ halfWidth, neck, labelEdges }: Vessel): string {
  const x = -halfWidth * 0.72
  const top = labelEdges[0] - 14
  // The left line rises from y = 374, then bends towards the middle to end beside the axis, 16
  // below the neck. The right one is straight, thinner and fainter.
  return `<path d="M${x} 374V${top}Q${x} ${top - 34} ${-neck.halfWidth * 0.5} ${neck.bottom + 16}" fill="none" stroke="#fff" stroke-opacity=".38" stroke-width="${halfWidth * 0.1}" stroke-linecap="round"/>
<path d="M${halfWidth * 0.86} 370V${top + 4}" stroke="#fff" stroke-opacity=".2" stroke-width="2.5" stroke-linecap="round"/>`
}

function drawClosure({ closure, neck }: Vessel, { capColor }: BottleLabel): string {
  const { top, bottom, halfWidth: half } = neck
  // Draws a rectangle centred on the axis, where `x` is half of its width: `block(12, 10, 30)`
  // reaches from -12 to 12 and is 20 high.
  const block = (x: number, from: number, to: number, fill = 'url(#cap)', round = 2) =>
    `<rect x="${-x}" y="${from}" width="${2 * x}" height="${to - from}" rx="${round}" fill="${fill}"/>`
  // Under strict null checks, the compiler reports a closure that has no case here, because the
  // function must return a text.
  switch (closure) {
    case 'foil':
      return `${block(half + 0.7, top, bottom)}${block(half + 1.9, top + 4, top + 13)}<path d="M${-half} ${bottom - 5}H${half}" stroke="${adjustBrightness(capColor, 0.35)}" stroke-width="1.4"/>`
    case 'champagne':
      // The upper part has fixed widths of 15 to 17.5 on each side; only the lower end follows the
      // width of the neck.
      return `<path d="M-15 ${top + 8}Q-15 ${top} 0 ${top}Q15 ${top} 15 ${top + 8}L17.5 ${top + 24}L15.5 ${top + 30}L${half + 2} ${bottom - 8}Q8 ${bottom + 9} 0 ${bottom}Q-9 ${bottom + 11} ${-half - 2} ${bottom - 8}L-15.5 ${top + 30}L-17.5 ${top + 24}Z" fill="url(#cap)"/><path d="M-17 ${top + 25}H17" stroke="${adjustBrightness(capColor, -0.4)}" stroke-width="1.6"/><circle cy="${bottom - 22}" r="5.5" fill="none" stroke="${adjustBrightness(capColor, 0.45)}" stroke-width="1.3"/>`
    case 'stopper':
      // The order matters: the tan piece comes first, and the two later blocks cover its ends.
      // Between them it stays visible for 6 units, from `bottom - 10` to `bottom - 4`.
      return `${block(half - 3, bottom - 14, bottom + 2, '#d8b384', 0)}${block(half + 5, top, bottom - 10, 'url(#cap)', 4)}${block(half + 2.5, bottom - 4, bottom + 7, 'url(#glass)', 3)}`
    case 'screw cap':
      return `${block(half + 2, top, bottom, 'url(#cap)', 3)}<path d="M${-half - 2} ${bottom - 8}H${half + 2}M${-half - 2} ${top + 7}H${half + 2}" stroke="${adjustBrightness(capColor, -0.35)}" stroke-width="1.1"/>`
    case 'crown cap':
      return `<path d="M${-half - 2} ${bottom}L${-half - 1} ${top + 4}Q0 ${top - 5} ${half + 1} ${top + 4}L${half + 2} ${bottom}Z" fill="url(#cap)"/><path d="M${-half - 1} ${bottom - 1}H${half + 1}" stroke="${adjustBrightness(capColor, -0.4)}" stroke-width="2" stroke-dasharray="1.6 1.6"/>`
    case 'lid':
      // The lid uses the gradient "metal", so the label's cap colour has no effect on a can.
      return `${block(half, top, bottom - 1, 'url(#metal)', 3)}<ellipse cy="${top + 1.5}" rx="${half - 3}" ry="2.6" fill="#aab1b4"/>`
  }
}
