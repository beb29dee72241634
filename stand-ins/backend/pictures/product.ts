import { sizes } from '../shop/entry'
import type { Product } from '../shop/products'
import { drawBottle } from './bottle'
import type { BottleLabel } from './labels'
import { labelColorsByProduct, labels } from './labels'
import { adjustBrightness, gradient, SANS, svg, svgText } from './paint'

/** A product's picture as a whole SVG file, without a background. */
export function productPicture(product: Product, height: number): string {
  return svg(300, 400, productSvgFragment(product), height / 400)
}

/**
 * Draws a product as a part of an SVG file. Each id in the drawing begins with the product's id, because the
 * file can show several products.
 */
export function productSvgFragment(product: Product): string {
  const label = { ...labels[product.maker]!, ...labelColorsByProduct[product.id] }
  const art = product.category === 'gift_card' ? drawGiftCard(label) : drawBottle(product, label)
  const size = sizes[product.options[0]!.size]
  const artWithUniqueIds = art.replace(/(id="|url\(#)/g, `$1${product.id}-`)
  return 'pack' in size ? drawPack(artWithUniqueIds, product.id) : artWithUniqueIds
}

/** Draws a pack: one bottle or can in front, two behind it. */
function drawPack(art: string, id: string): string {
  const behind = (x: number) =>
    `<use href="#${id}-one" transform="translate(${x} 48) scale(.86)" opacity=".96"/>`
  return `<defs><g id="${id}-one">${art}</g></defs>${behind(-34)}${behind(76)}<use href="#${id}-one" transform="translate(12 32) scale(.92)"/>`
}

function drawGiftCard(label: BottleLabel): string {
  const { paper, ink, accent, name } = label
  return `<defs>${gradient(
    'card',
    [
      [0, adjustBrightness(paper, 0.12)],
      [1, adjustBrightness(paper, -0.25)],
    ],
    35,
  )}<radialGradient id="shadow"><stop offset="0" stop-opacity=".3"/><stop offset="1" stop-opacity="0"/></radialGradient></defs>
<ellipse cx="150" cy="302" rx="130" ry="12" fill="url(#shadow)"/>
<g transform="rotate(-5 150 200)"><rect x="24" y="118" width="252" height="160" rx="13" fill="url(#card)"/>
<path d="M210 118V278M24 162H276" stroke="${accent}" stroke-width="9"/>
<path d="M210 162C180 118 156 142 210 162C264 142 240 118 210 162Z" fill="none" stroke="${accent}" stroke-width="8" stroke-linejoin="round"/>
${svgText(name, 44, 222, { size: 21, fill: ink, anchor: 'start', maxWidth: 150 })}
${svgText('GIFT CARD', 44, 246, { size: 10, fill: accent, font: SANS, letterSpacing: 3, anchor: 'start' })}</g>`
}
