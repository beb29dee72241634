/*
 * Holds the printed look of each maker's bottle label, plus colour changes for single products.
 * The two tables have different keys: labels goes by the maker's full name, labelColorsByProduct
 * by the product's id. productSvgFragment spreads the product's entry over the maker's, so the
 * product wins field by field and a product without an entry keeps the maker's look. The merged
 * label then goes to the drawing code, which picks a layout function by layout and a small drawing
 * by motif.
 */
import type { Motif } from './motifs'

/** How the labels on a maker's bottles look. */
export interface BottleLabel {
  /**
   * Selects the function in the layouts table of printed-label.ts, which needs one entry for each
   * value here. Two values also change the paper: 'arch' gives it a rounded top and 'band' lets it
   * run past both sides of the vessel. On a vessel with a lid the layout has no effect, because
   * drawCanText does the printing there.
   */
  layout: 'classic' | 'block' | 'arch' | 'band' | 'plain'
  /** A small word above the maker's name, such as "Domaine". */
  wordAboveName?: string
  /**
   * The name as printed, which can be shorter than the key in labels: 'Brinewater Distilling'
   * prints "Brinewater". Code that strips the maker from a product's name compares with
   * product.maker, not with this field.
   */
  name: string
  /**
   * Drawn in ink and accent, so a change to either colour recolours the drawing too.
   */
  motif: Motif
  /**
   * Must have the form "#rrggbb", because a gift card passes it to adjustBrightness. The 'block'
   * layout also uses it for the letters of the name.
   */
  paper: string
  /**
   * Colours the main text. In the 'block' layout and on cans it also fills an area that carries
   * text, so it needs contrast with paper in both directions.
   */
  ink: string
  /**
   * Used for thin lines, details of the motif and some of the small text, so it has to be readable
   * on paper as well.
   */
  accent: string
  /** The colour of the foil, stopper or cap on the bottle. */
  capColor: string
}

/**
 * These constants are shared by several labels, so changing one recolours each label that names
 * it.
 */
const cream = '#f6f0e1'
const white = '#fdfcf8'
const black = '#1c1b1e'
/**
 * The 'orrishaw-30' colours further down repeat this value as a literal and don't follow a change
 * made here.
 */
const gold = '#b8914a'

/**
 * Groups the texts and the colours in two tuples to keep the entries short. The order inside a
 * tuple matters: all four colours are strings, so the compiler accepts ink and accent in the wrong
 * places. The order is paper, ink, accent, cap.
 */
const createLabel = (
  layout: BottleLabel['layout'],
  motif: Motif,
  [wordAboveName, name]: [above: string, name: string],
  [paper, ink, accent, capColor]: [paper: string, ink: string, accent: string, cap: string],
): BottleLabel => ({ layout, motif, wordAboveName, name, paper, ink, accent, capColor })

/**
 * A key must equal product.maker to the letter, accents and apostrophes included, because
 * productSvgFragment asserts that the lookup succeeds; a maker without an entry would leave the
 * label without layout and motif. Colours here are defaults. For 'vellorotta-barolo' the product's
 * entry replaces paper, ink and accent, while capColor stays '#5c1f26' from 'Cascina Vellorotta',
 * which is also that product's new paper colour.
 */
export const labels: Record<string, BottleLabel> = {
  'Cascina Vellorotta': createLabel(
    'arch',
    'hills',
    ['Cascina', 'Vellorotta'],
    [cream, '#5c1f26', '#c4703f', '#5c1f26'],
  ),
  'Domaine Aubrelune': createLabel(
    'classic',
    'moon',
    ['Domaine', 'Aubrelune'],
    [white, '#27324a', gold, '#27324a'],
  ),
  'Château Merlaville': createLabel(
    'classic',
    'tower',
    ['Château', 'Merlaville'],
    [cream, '#3a2a20', '#8f2f2f', '#6d1f2a'],
  ),
  'Bodegas Torrebruna': createLabel(
    'band',
    'tower',
    ['Bodegas', 'Torrebruna'],
    ['#b23a2b', '#fbeed3', '#f0b84c', '#b23a2b'],
  ),
  'Quill & Harrow': createLabel(
    'plain',
    'feather',
    ['', 'Quill & Harrow'],
    [white, black, '#a88a55', black],
  ),
  Kestrelfold: createLabel(
    'block',
    'bird',
    ['', 'Kestrelfold'],
    ['#dfe6dc', '#26443b', '#d9803c', '#26443b'],
  ),
  Fenwarra: createLabel(
    'block',
    'sun',
    ['', 'Fenwarra'],
    ['#e9a23b', '#54201b', '#c63f25', '#54201b'],
  ),
  'Altos de Quenmaya': createLabel(
    'arch',
    'peak',
    ['Altos de', 'Quenmaya'],
    [white, '#31355e', '#d2608b', '#31355e'],
  ),
  'Tenuta Orsevina': createLabel(
    'classic',
    'leaf',
    ['Tenuta', 'Orsevina'],
    ['#f3ead2', '#4b3a1d', '#6f8043', '#8a2a2a'],
  ),
  'Mas Peyrouvel': createLabel(
    'plain',
    'sun',
    ['Mas', 'Peyrouvel'],
    [white, '#7a4a6b', '#e39a6b', '#c9a0b8'],
  ),
  'Celler Tarrecolla': createLabel(
    'block',
    'rings',
    ['Celler', 'Tarrecolla'],
    ['#2d2a32', '#e8dcc8', '#b5523b', '#2d2a32'],
  ),
  'Weingut Hallerbrunn': createLabel(
    'classic',
    'crown',
    ['Weingut', 'Hallerbrunn'],
    [cream, '#244a3d', gold, '#d5b04c'],
  ),
  'Weingut Zwettelhof': createLabel(
    'block',
    'diamond',
    ['Weingut', 'Zwettelhof'],
    ['#f7f3e8', '#3f6b4c', '#d8c24a', '#3f6b4c'],
  ),
  Wharerimu: createLabel(
    'arch',
    'wave',
    ['', 'Wharerimu'],
    [white, '#1f5b63', '#7fbf9a', '#1f5b63'],
  ),
  'Quinta da Marvelha': createLabel(
    'band',
    'fish',
    ['Quinta da', 'Marvelha'],
    ['#2a6f97', '#fdf6e3', '#f2c14e', '#2a6f97'],
  ),
  'Cala Verenna': createLabel(
    'arch',
    'wave',
    ['Cala', 'Verenna'],
    ['#fdf8ec', '#24506e', '#e8a23d', '#e8e2d0'],
  ),
  'Domaine Ratelline': createLabel(
    'classic',
    'grapes',
    ['Domaine', 'Ratelline'],
    [white, '#3b3b36', '#8aa34e', '#c9b26a'],
  ),
  'Pazo Brétemas': createLabel(
    'plain',
    'rings',
    ['Pazo', 'Brétemas'],
    [white, '#3d5a6c', '#8fb3c4', '#aebfc8'],
  ),
  'Maso Kaltenrieg': createLabel(
    'block',
    'peak',
    ['Maso', 'Kaltenrieg'],
    ['#e8edf0', '#39424e', '#c0603e', '#39424e'],
  ),
  'Maison Delorvaux': createLabel(
    'classic',
    'diamond',
    ['Maison', 'Delorvaux'],
    ['#fbf6e6', '#1f2a24', gold, '#c2a052'],
  ),
  "Ca' Morellin": createLabel(
    'band',
    'grapes',
    ["Ca'", 'Morellin'],
    ['#f4ead0', '#55622e', '#d98e4a', '#d9c27a'],
  ),
  'Cellers Vilamarc': createLabel(
    'plain',
    'tree',
    ['Cellers', 'Vilamarc'],
    [white, black, '#3f7f6d', '#e6e3dc'],
  ),
  'Bodega Sanlúnez': createLabel(
    'arch',
    'anchor',
    ['Bodega', 'Sanlúnez'],
    ['#fcf7e4', '#1d3b4f', '#e0b13a', '#1d3b4f'],
  ),

  'Cutbank Hollow': createLabel(
    'classic',
    'tree',
    ['', 'Cutbank Hollow'],
    ['#f0e2c4', '#3b2416', '#9c4a22', '#4a3122'],
  ),
  'Glen Orrishaw': createLabel(
    'plain',
    'thistle',
    ['Glen', 'Orrishaw'],
    ['#f4efe2', '#2a3550', '#7a4f86', '#2a3550'],
  ),
  Ardmurrach: createLabel(
    'block',
    'wave',
    ['', 'Ardmurrach'],
    ['#20262b', '#e7e2d5', '#7b95a0', '#20262b'],
  ),
  Kilbrannoch: createLabel(
    'arch',
    'tree',
    ['', 'Kilbrannoch'],
    ['#1f5a41', '#f4e9cb', '#d2a94a', '#1f5a41'],
  ),
  Hoshinatsu: createLabel(
    'plain',
    'sun',
    ['', 'Hoshinatsu'],
    ['#faf7ef', '#1e2233', '#c23b34', '#1e2233'],
  ),
  Thistlewick: createLabel(
    'classic',
    'thistle',
    ['', 'Thistlewick'],
    ['#f5f1e4', '#2c5044', '#9a5f94', '#2c5044'],
  ),
  'Brinewater Distilling': createLabel(
    'block',
    'anchor',
    ['', 'Brinewater'],
    ['#d8eaec', '#16495a', '#e2725b', '#c9a46a'],
  ),
  Norrvarg: createLabel(
    'plain',
    'diamond',
    ['', 'Norrvarg'],
    ['#ffffff', '#24405c', '#8fb6d0', '#24405c'],
  ),
  Aroostead: createLabel(
    'band',
    'hills',
    ['', 'Aroostead'],
    ['#a9502f', '#fbf0dc', '#f0c268', '#6b4a34'],
  ),
  'Isla Corvenda': createLabel(
    'arch',
    'bird',
    ['Isla', 'Corvenda'],
    ['#f8edd2', '#1f4d4a', '#e0843a', '#8a5a33'],
  ),
  'Casa Tezcuelo': createLabel(
    'arch',
    'agave',
    ['Casa', 'Tezcuelo'],
    ['#fbf5e6', '#1d5f66', '#d9a13b', '#caa06a'],
  ),
  'Palenque Yaguila': createLabel(
    'block',
    'agave',
    ['Palenque', 'Yaguila'],
    ['#e7cfa6', '#3a2b23', '#b6462f', '#3a2b23'],
  ),
  'Maison Bertholier-Roc': createLabel(
    'classic',
    'crown',
    ['Maison', 'Bertholier-Roc'],
    ['#f7eed8', '#3c1f16', gold, '#b08a44'],
  ),
  Fiorsecco: createLabel(
    'band',
    'leaf',
    ['Amaro', 'Fiorsecco'],
    ['#31543a', '#f7ebc9', '#e4a63c', '#31543a'],
  ),

  'Gullhouse Brewing': createLabel(
    'block',
    'bird',
    ['', 'Gullhouse'],
    ['#f2a63d', '#17324a', '#ffffff', '#d5d8da'],
  ),
  'Brouwerij Sint-Alverik': createLabel(
    'classic',
    'crown',
    ['Sint', 'Alverik'],
    ['#f6ecd0', '#5c2530', '#c79a3b', '#c79a3b'],
  ),
  'Brauerei Kreuzlinder': createLabel(
    'band',
    'wheat',
    ['Brauerei', 'Kreuzlinder'],
    ['#1e5b3a', '#fdf6df', '#e3bb45', '#e3bb45'],
  ),
  'Twelvetree Orchard': createLabel(
    'block',
    'tree',
    ['', 'Twelvetree'],
    ['#dfe7c3', '#3c4f24', '#c94f3a', '#d5d8da'],
  ),
  Rindlewater: createLabel(
    'plain',
    'rings',
    ['', 'Rindlewater'],
    ['#fdfbf3', '#2b4a5e', '#e59a2f', '#e59a2f'],
  ),
  'Tarrow & Finch': createLabel(
    'plain',
    'bird',
    ['', 'Tarrow & Finch'],
    ['#7a1f3d', '#fbf3e4', '#d9a95a', '#7a1f3d'],
  ),
}

/** Colours that replace those of the maker's label, by the product's id. */
export const labelColorsByProduct: Record<string, Partial<BottleLabel>> = {
  'quill-harrow-zinfandel': { paper: '#efe3d2', accent: '#9b3b3b', capColor: '#7c2f2f' },
  'vellorotta-barolo': { paper: '#5c1f26', ink: '#f6e8cf', accent: '#d59a55' },
  'aubrelune-chablis': { capColor: '#d8c88f', accent: '#8fa35b' },
  'kestrelfold-chardonnay': { paper: '#f6ecd0', capColor: '#d9b45f' },
  'torrebruna-reserva': { paper: '#3a2420', capColor: '#3a2420' },
  'torrebruna-rosado': { paper: '#e98f7f', ink: '#5c1f26', accent: '#fbeed3', capColor: '#e98f7f' },
  'torrebruna-vermut': { paper: '#8c2332', capColor: '#8c2332' },
  'peyrouvel-rhone': { ink: '#5a2036', accent: '#b5473e', capColor: '#5a2036' },
  'delorvaux-rose': { paper: '#f9e3dc', capColor: '#c98a82' },
  'marvelha-tawny': { paper: '#5a2d1b', capColor: '#2b1a12' },
  'cutbank-rye': { paper: '#24382f', ink: '#f1e3c3', accent: '#c9963f' },
  'orrishaw-30': { paper: '#1f2333', ink: '#ecdcb4', accent: '#b8914a', capColor: '#b8914a' },
  'corvenda-blanco': { paper: '#1f4d4a', ink: '#f8edd2', accent: '#f0a65a' },
  'tezcuelo-reposado': { paper: '#d9a13b', ink: '#3b2416', accent: '#1d5f66' },
  'gullhouse-lager': { paper: '#f5f0df', ink: '#17324a', accent: '#d2563f' },
  'gullhouse-porter': { paper: '#2a2226', ink: '#f0dcb8', accent: '#c27a3a' },
  'kreuzlinder-weisse': {
    paper: '#e9c55a',
    ink: '#3a2d12',
    accent: '#b24a2c',
    capColor: '#b24a2c',
  },
  'rindlewater-ginger': { accent: '#c4512f', capColor: '#c4512f' },
}
