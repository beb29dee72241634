/*
 * Decides what a product's bottle or can looks like: `findVessel` chooses the shape and
 * `bottleColors` the colours of glass and drink. Both work only from the product's own fields and
 * don't depend on each other, so a new category or grape may need a change in both. The shapes are
 * built once, when the module loads, and every product with the same vessel shares one object, so
 * callers must not change it.
 */
import type { Product } from '../shop/products'
import { symmetricOutline } from './outline'

/** The shape of a bottle or can. Its bottom is at y = 386 and its middle at x = 0. */
export interface Vessel {
  /** The outline as an SVG path. */
  path: string
  /** Half the width where the label sits. */
  halfWidth: number
  /** The y coordinates of the label's upper and lower edge. */
  labelEdges: [top: number, bottom: number]
  /**
   * The upper end of the vessel; y grows downwards. In each entry of `vessels` this span begins
   * above the outline's first point and ends below it, as with 14 to 92 around y = 16 for
   * `bordeaux`.
   */
  neck: { top: number; bottom: number; halfWidth: number }
  closure: 'foil' | 'champagne' | 'stopper' | 'screw cap' | 'crown cap' | 'lid'
}

/**
 * The end of an outline with straight sides: the side runs down to y = 374 and then curves into
 * the base at 386. For 47 the points are [47, 374] and [47, 383, 43, 386, 36, 386]. Pass the same
 * half width at which the shoulder ends, or the side will slant.
 */
const lowerCorner = (halfWidth: number): Parameters<typeof symmetricOutline>[1][] => [
  [halfWidth, 374],
  [halfWidth, 383, halfWidth - 4, 386, halfWidth - 11, 386],
]

/**
 * All outlines end at y = 386, so vessels of different heights stand on one line and a taller one
 * merely starts higher: `flute` at 8, `squat` at 116. Labels on the cans stay within the straight
 * side, such as 84 to 367 between 82 and 368. The `pear` has no straight side, so its `halfWidth`
 * of 72 is less than its widest 76. `satisfies` checks the entries but keeps their names as a
 * type, which `vesselNameByCategory` relies on.
 */
const vessels = {
  bordeaux: {
    path: symmetricOutline(
      [12.5, 16],
      [12.5, 104],
      [12.5, 130, 47, 128, 47, 164],
      ...lowerCorner(47),
    ),
    halfWidth: 47,
    labelEdges: [206, 334],
    neck: { top: 14, bottom: 92, halfWidth: 12.5 },
    closure: 'foil',
  },
  burgundy: {
    path: symmetricOutline([12.5, 16], [12.5, 84], [14, 142, 52, 146, 52, 218], ...lowerCorner(52)),
    halfWidth: 52,
    labelEdges: [228, 340],
    neck: { top: 14, bottom: 80, halfWidth: 12.5 },
    closure: 'foil',
  },
  flute: {
    path: symmetricOutline([11.5, 8], [11.5, 72], [13, 140, 41, 158, 41, 236], ...lowerCorner(41)),
    halfWidth: 41,
    labelEdges: [236, 344],
    neck: { top: 6, bottom: 70, halfWidth: 11.5 },
    closure: 'foil',
  },
  champagne: {
    path: symmetricOutline([14, 34], [14.5, 90], [17, 148, 54, 152, 54, 222], ...lowerCorner(54)),
    halfWidth: 54,
    labelEdges: [232, 338],
    neck: { top: 18, bottom: 118, halfWidth: 14.5 },
    closure: 'champagne',
  },
  port: {
    path: symmetricOutline(
      [13, 34],
      [13, 50],
      [20, 62, 20, 84, 15, 100],
      [15, 126, 50, 122, 50, 158],
      ...lowerCorner(50),
    ),
    halfWidth: 50,
    labelEdges: [206, 334],
    neck: { top: 30, bottom: 58, halfWidth: 14 },
    closure: 'stopper',
  },
  tall: {
    path: symmetricOutline([14, 46], [14, 92], [14, 116, 47, 110, 47, 142], ...lowerCorner(47)),
    halfWidth: 47,
    labelEdges: [178, 330],
    neck: { top: 26, bottom: 74, halfWidth: 14 },
    closure: 'screw cap',
  },
  round: {
    path: symmetricOutline([16, 62], [16, 102], [16, 126, 60, 116, 60, 152], ...lowerCorner(60)),
    halfWidth: 60,
    labelEdges: [188, 326],
    neck: { top: 30, bottom: 66, halfWidth: 16 },
    closure: 'stopper',
  },
  square: {
    path: symmetricOutline([17, 74], [17, 104], [17, 114, 62, 108, 64, 134], ...lowerCorner(64)),
    halfWidth: 64,
    labelEdges: [164, 326],
    neck: { top: 40, bottom: 78, halfWidth: 17 },
    closure: 'stopper',
  },
  squat: {
    path: symmetricOutline([18, 116], [18, 146], [20, 166, 74, 158, 76, 204], ...lowerCorner(76)),
    halfWidth: 76,
    labelEdges: [222, 336],
    neck: { top: 78, bottom: 120, halfWidth: 18 },
    closure: 'stopper',
  },
  pear: {
    path: symmetricOutline(
      [15, 66],
      [15, 112],
      [16, 176, 74, 208, 76, 304],
      [76, 360, 70, 386, 52, 386],
    ),
    halfWidth: 72,
    labelEdges: [244, 342],
    neck: { top: 34, bottom: 70, halfWidth: 15 },
    closure: 'stopper',
  },
  longneck: {
    path: symmetricOutline([12.5, 76], [14, 150], [16, 190, 46, 196, 46, 234], ...lowerCorner(46)),
    halfWidth: 46,
    labelEdges: [250, 346],
    neck: { top: 64, bottom: 78, halfWidth: 13.5 },
    closure: 'crown cap',
  },
  small: {
    path: symmetricOutline([14, 126], [15, 160], [18, 204, 48, 206, 48, 244], ...lowerCorner(48)),
    halfWidth: 48,
    labelEdges: [252, 348],
    neck: { top: 114, bottom: 128, halfWidth: 15 },
    closure: 'crown cap',
  },
  'tall can': {
    path: symmetricOutline([54, 66], [64, 82], [64, 368], [56, 386]),
    halfWidth: 64,
    labelEdges: [84, 367],
    neck: { top: 60, bottom: 70, halfWidth: 54 },
    closure: 'lid',
  },
  can: {
    path: symmetricOutline([54, 128], [64, 144], [64, 368], [56, 386]),
    halfWidth: 64,
    labelEdges: [146, 367],
    neck: { top: 122, bottom: 132, halfWidth: 54 },
    closure: 'lid',
  },
} satisfies Record<string, Vessel>

/** The bottles of spirits, mixers and some wines. Those of other wines depend on the grape. */
const vesselNameByCategory: Partial<Record<Product['category'], keyof typeof vessels>> = {
  sparkling: 'champagne',
  fortified: 'port',
  bourbon: 'round',
  whiskey: 'round',
  scotch: 'tall',
  gin: 'square',
  vodka: 'tall',
  rum: 'round',
  tequila: 'squat',
  mezcal: 'round',
  cognac: 'pear',
  liqueur: 'tall',
  vermouth: 'bordeaux',
  mixers: 'small',
}

/** Grapes whose wine is sold in bottles with sloping shoulders. */
const slopingShoulderGrapes = [
  'Pinot Noir',
  'Chardonnay',
  'Grenache',
  'Nebbiolo',
  'Shiraz',
  'Garnacha',
]
/** Grapes whose wine is sold in tall thin bottles. */
const slenderBottleGrapes = ['Riesling', 'Grüner Veltliner', 'Albariño', 'Loureiro']

/**
 * Goes from the most specific clue to the least: cans by size, then beer and cider, then the
 * category's own bottle, and last the grape.
 */
export function findVessel({ category, varietal = '', options }: Product): Vessel {
  // Only the first option counts, so a product sold both in cans and in bottles is shown as
  // whichever comes first. Without options the size is empty and the category decides.
  const size = options[0]?.size ?? ''
  // Has to come before the next check, because "4 cans" ends with "cans" too. These cans hold 16
  // oz, those in the larger packs 12 oz.
  if (size === '4 cans') return vessels['tall can'] as Vessel
  if (size.endsWith('cans')) return vessels.can as Vessel
  if (category === 'beer' || category === 'cider') {
    return (size === '750ml' ? vessels.champagne : vessels.longneck) as Vessel
  }
  // The grape must match an entry exactly. A missing or unlisted one, such as a blend, leads to
  // `bordeaux`.
  const wineBottle = slenderBottleGrapes.includes(varietal)
    ? 'flute'
    : slopingShoulderGrapes.includes(varietal)
      ? 'burgundy'
      : 'bordeaux'
  // The category's bottle wins over the grape: a sparkling Chardonnay comes in `champagne`, a
  // white one in `burgundy`. Categories missing from the table, such as red, white and rose, use
  // the grape.
  return vessels[vesselNameByCategory[category] ?? wineBottle] as Vessel
}

/** The colours of the glass and of the drink that shows through it. */
export function bottleColors({ category, varietal = '' }: Product): {
  glass: string
  /**
   * Missing where the glass alone gives the colour, as for red wine, beer and liqueur.
   */
  drink?: string
} {
  // The base for drinks in clear glass. Each case copies it and adds its own drink colour.
  const clear = { glass: '#e4ecec' }
  switch (category) {
    case 'red':
      return { glass: '#25301f' }
    case 'white':
      // Riesling is the exception among the whites, with greener glass; `findVessel` also gives it
      // the `flute` shape.
      return varietal === 'Riesling'
        ? { glass: '#7d9a4c', drink: '#a3b55a' }
        : { glass: '#cdd3a0', drink: '#dccf7c' }
    case 'rose':
      return { ...clear, drink: '#f3ab98' }
    case 'sparkling':
      return { glass: '#2c4427' }
    case 'fortified':
      return varietal === 'Palomino' ? { glass: '#c9cf9a', drink: '#e6d68a' } : { glass: '#301c14' }
    case 'bourbon':
      return { ...clear, drink: '#b4601f' }
    case 'whiskey':
      return { ...clear, drink: varietal === 'Rye' ? '#a8501a' : '#cf8a35' }
    case 'scotch':
      return { ...clear, drink: '#cc8430' }
    case 'cognac':
      return { ...clear, drink: '#a5521d' }
    case 'rum':
      return { ...clear, drink: varietal === 'White Rum' ? '#f0f4f2' : '#9a4f1c' }
    case 'tequila':
      return { ...clear, drink: varietal === 'Blanco' ? '#eef4f1' : '#ecd08a' }
    case 'liqueur':
      return { glass: '#3a1d14' }
    case 'vermouth':
      return { glass: '#2a2018' }
    case 'beer':
      return { glass: varietal === 'Pilsner' ? '#3f6b35' : '#5b3216' }
    case 'mixers':
      // Any varietal at all selects the first colour; a mixer without one gets the second.
      return { ...clear, drink: varietal ? '#f6f2dc' : '#f3f4ea' }
    // Gin, vodka, mezcal and cider end up here, with an almost colourless drink.
    default:
      return { ...clear, drink: '#eef4f5' }
  }
}
