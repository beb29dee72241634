/*
 * Builds the wide pictures for banners, shelves, events and clubs: products on a table in front of
 * a coloured wall with a large, faint motif. scenePicture finds the scene by family and name and
 * the size by family alone, and derives nearly all colours of the surroundings from the scene's
 * single colour. It loads the products from the database, and drawProducts places the fragment of
 * each one on the table. SVG paints in document order, so the order of the pieces decides what
 * covers what.
 */
import type { Product } from '../shop/products'
import type { Database } from '../state/database'
import { type Motif, motifs } from './motifs'
import { adjustBrightness, gradient, SANS, svg, svgText } from './paint'
import { productSvgFragment } from './product'

/** A picture of products on a table, with or without a text. */
interface Scene {
  /**
   * Must have the form "#rrggbb", since adjustBrightness makes the wall, the table, the motif and
   * the subtitle's colour from it.
   */
  color: string
  motif: Motif
  /**
   * Shown from left to right in this order. An id should appear once per scene, because the ids
   * inside a product's drawing are built from it and would otherwise clash.
   */
  productIds: string[]
  /**
   * A title also moves the products into the right 52% of the picture.
   */
  title?: string
  subtitle?: string
}

/**
 * The part of a key before the slash must be a family in pictureSizes, or scenePicture returns
 * undefined for the scene.
 */
const scenes: Record<string, Scene> = {
  'banner/harvest': {
    color: '#8f3b2e',
    motif: 'hills',
    productIds: ['orsevina-chianti', 'vellorotta-barbera', 'peyrouvel-rose', 'verenna-vermentino'],
    title: 'Harvest week',
    subtitle: '10% off family vineyards with HARVEST10',
  },
  'banner/bubbles': {
    color: '#2f4a3c',
    motif: 'rings',
    productIds: ['vilamarc-cava', 'delorvaux-brut', 'delorvaux-rose', 'morellin-prosecco'],
    title: 'Bubbles for no reason',
    subtitle: 'From a Tuesday Cava to a proper Champagne',
  },
  'banner/club': {
    color: '#46314f',
    motif: 'crown',
    productIds: ['aubrelune-bourgogne', 'kestrelfold-chardonnay', 'tarrecolla-priorat'],
    title: 'The Cellar Table',
    subtitle: 'Bottles we would open ourselves, every month',
  },

  'shelf/reds': {
    color: '#7a2436',
    motif: 'grapes',
    productIds: ['merlaville-saint-emilion', 'quill-harrow-cabernet', 'torrebruna-crianza'],
  },
  'shelf/whites': {
    color: '#a9b35c',
    motif: 'leaf',
    productIds: ['aubrelune-chablis', 'wharerimu-sauvignon', 'hallerbrunn-riesling'],
  },
  'shelf/bubbles': {
    color: '#c79a4b',
    motif: 'rings',
    productIds: ['morellin-prosecco', 'delorvaux-brut', 'vilamarc-cava'],
  },
  'shelf/spirits': {
    color: '#2f4858',
    motif: 'diamond',
    productIds: ['thistlewick-gin', 'cutbank-bourbon', 'tezcuelo-reposado'],
  },
  'shelf/beer': {
    color: '#d98b2b',
    motif: 'wheat',
    productIds: ['gullhouse-lager', 'kreuzlinder-weisse', 'gullhouse-hazy-ipa'],
  },
  'shelf/local': {
    color: '#2c6e7a',
    motif: 'anchor',
    productIds: ['gullhouse-porter', 'brinewater-gin', 'twelvetree-cider'],
  },
  'shelf/staff': {
    color: '#8a4b5f',
    motif: 'crown',
    productIds: ['verenna-vermentino', 'vellorotta-barbera', 'cutbank-bourbon'],
  },
  'shelf/value': {
    color: '#4f7351',
    motif: 'sun',
    productIds: ['quenmaya-malbec', 'marvelha-vinho-verde', 'torrebruna-rosado'],
  },

  'event/loire': {
    color: '#5f7f57',
    motif: 'grapes',
    productIds: ['aubrelune-chablis', 'ratelline-sancerre', 'aubrelune-bourgogne'],
  },
  'event/pour': {
    color: '#b4573d',
    motif: 'sun',
    productIds: ['verenna-vermentino', 'vellorotta-barbera', 'peyrouvel-rose', 'quenmaya-malbec'],
  },
  'event/agave': {
    color: '#1f6a63',
    motif: 'agave',
    productIds: ['tezcuelo-blanco', 'yaguila-espadin', 'tezcuelo-reposado'],
  },
  'event/cellar': {
    color: '#3c3146',
    motif: 'tower',
    productIds: ['vellorotta-barolo', 'merlaville-saint-emilion', 'tarrecolla-priorat'],
  },
  'event/wharf': {
    color: '#3b7ea1',
    motif: 'fish',
    productIds: ['bretemas-albarino', 'aubrelune-chablis', 'brinewater-gin'],
  },
  'event/brewers': {
    color: '#c7772a',
    motif: 'wheat',
    productIds: ['gullhouse-porter', 'gullhouse-hazy-ipa', 'gullhouse-lager'],
  },
  'event/harvest': {
    color: '#a3563a',
    motif: 'hills',
    productIds: ['orsevina-chianti', 'kestrelfold-pinot-noir', 'kestrelfold-chardonnay'],
  },

  'club/everyday': {
    color: '#5d7f6b',
    motif: 'leaf',
    productIds: [
      'quenmaya-malbec',
      'zwettelhof-gruner',
      'torrebruna-crianza',
      'kaltenrieg-pinot-grigio',
    ],
  },
  'club/cellar': {
    color: '#4a2b36',
    motif: 'tower',
    productIds: ['vellorotta-barolo', 'quill-harrow-cabernet'],
  },
}

/** The size of each family of pictures, in pixels. */
const pictureSizes: Record<string, [width: number, height: number]> = {
  banner: [1200, 480],
  shelf: [600, 360],
  event: [800, 450],
  club: [600, 400],
}

/** Draws the picture "/pictures/event/loire.svg" for the family "event" and the name "loire". */
export function scenePicture(family: string, name: string, database: Database): string | undefined {
  const scene = scenes[`${family}/${name}`]
  // The empty array lets an unknown family pass the destructuring, with both sizes undefined for
  // the check below.
  const [width, height] = pictureSizes[family] ?? []
  if (!scene || !width || !height) return undefined
  const { color, motif, title = '', subtitle = '' } = scene
  // The text takes the left half.
  const left = title ? width * 0.48 : 0
  // The y of the table's back edge: 417.6 in a banner 480 high.
  const table = height * 0.87
  // The wall, motif and table come first so that the products stand in front of them. In a banner
  // with a title, the text area is 576 wide; text starts at about 72 and may be 480 wide, so it
  // ends before the products' half. The motif is centred in the rest, at x = 888. Passing database
  // as the second argument of map keeps it as "this" inside getProduct.
  return svg(
    width,
    height,
    `<defs>${gradient(
      'wall',
      [
        [0, adjustBrightness(color, 0.18)],
        [1, adjustBrightness(color, -0.22)],
      ],
      40,
    )}</defs>
<rect width="${width}" height="${height}" fill="url(#wall)"/>
<g transform="translate(${left + (width - left) / 2} ${height * 0.46}) scale(${height / 118})" opacity=".3">${motifs[motif](adjustBrightness(color, 0.3), adjustBrightness(color, 0.5))}</g>
<rect y="${table}" width="${width}" height="${height - table}" fill="${adjustBrightness(color, -0.45)}"/>
<rect y="${table}" width="${width}" height="3" fill="${adjustBrightness(color, 0.25)}"/>
${drawProducts(scene.productIds.map(database.getProduct, database), left, width, table, height)}
${svgText(title, width * 0.06, height * 0.46, { size: 72, fill: '#fffaf0', anchor: 'start', maxWidth: left - width * 0.08 })}
${svgText(subtitle, width * 0.062, height * 0.6, { size: 24, fill: adjustBrightness(color, 0.75), font: SANS, anchor: 'start', maxWidth: left - width * 0.08 })}`,
  )
}

/** Draws products side by side on the table, every second one a little nearer to the viewer. */
function drawProducts(
  products: Product[],
  left: number,
  right: number,
  table: number,
  height: number,
) {
  // A product's drawing is 400 units high and gets 84% of the picture's height, so the scale is
  // 1.008 in a banner.
  const scale = (height * 0.84) / 400
  // Products normally stand 62% of their drawing's width apart, and closer if the space is short.
  // Four products in a banner with a title have 624 pixels: 624 / 4.6 is about 136, which is less
  // than the usual 187.
  const step = Math.min(300 * scale * 0.62, (right - left) / (products.length + 0.6))
  const middle = (left + right) / 2
  return products
    .map((product, index) => {
      // Positions are symmetrical around the middle: four products stand at -1.5, -0.5, 0.5 and
      // 1.5 steps. Half of the drawing's 300 units is subtracted because a fragment starts at its
      // left edge.
      const x = middle + (index - (products.length - 1) / 2) * step - 150 * scale
      // Puts the drawing's y = 386 slightly below the table's back edge: by 4 units for even
      // positions and by 10 for odd ones, before scaling.
      const y = table + (index % 2 ? 10 : 4) * scale - 386 * scale
      // Where neighbours overlap, the later product covers the earlier one, whichever stands
      // nearer.
      return `<g transform="translate(${x} ${y}) scale(${scale})">${productSvgFragment(product)}</g>`
    })
    .join('')
}
