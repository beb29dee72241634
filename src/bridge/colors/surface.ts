import { BLACK, blackOrWhiteOn, contrast, hexOf, mix, type Rgb, textColorOn, WHITE } from './rgb'
import { visibleShade } from './visible-shade'

/** The store's own colours, from which most others are mixed. */
export interface StoreColors {
  /** The background of all screens. */
  background: Rgb
  main: Rgb
  /** The store's second colour, for most filled buttons. */
  second: Rgb
  /** For less important texts. */
  muted: Rgb
}

/** CSS properties and variables with their values: `{ '--pm-ink': '#222222' }`. */
export type CssDeclarations = Record<string, string>

/**
 * Texts need a contrast of 4.5, and outlines a contrast of 3. We ask for 0.1 more, because rounding a colour
 * can lower its contrast a little.
 */
const TEXT_CONTRAST = 4.6
const OUTLINE_CONTRAST = 3.1

/**
 * The CSS variables for everything that is drawn on a background of this colour. Each background gets its own
 * shades of the store's colours, so that texts can be read: dark red on white, but light red on black.
 */
export function variablesForBackground(
  background: Rgb,
  { main, second, muted }: StoreColors,
): CssDeclarations {
  const blackOrWhite = blackOrWhiteOn(background)
  const isDark = blackOrWhite === WHITE
  const [tint, line] = isDark ? [0.09, 0.2] : [0.05, 0.15]
  // A tint moves a background a little towards the colour of its texts, black or white. Where texts are
  // already hard to read, it moves the background away from that colour, so that they stay readable.
  const tintColor = contrast(background, blackOrWhite) > 6.5 ? blackOrWhite : isDark ? BLACK : WHITE
  // `paper` is the background of cards. It is a lighter shade, unless texts on it would be hard to read.
  const lighter = mix(background, WHITE, isDark ? 0.07 : 0.7)
  const paper =
    contrast(lighter, blackOrWhite) >= 6 ? lighter : mix(background, isDark ? BLACK : WHITE, 0.12)
  const backgrounds = [
    background,
    paper,
    mix(background, tintColor, tint),
    mix(paper, tintColor, tint),
  ]

  const text = (color: Rgb, minContrast = TEXT_CONTRAST) =>
    hexOf(visibleShade(backgrounds, color, minContrast))
  const ink = visibleShade(backgrounds, mix(blackOrWhite, background, 0.12), 7)
  const lowContrastFill = [main, second].find(fill => contrast(fill, background) < 1.6)
  return {
    'color-scheme': isDark ? 'dark' : 'light',
    '--pm-ground': hexOf(background),
    '--pm-paper': hexOf(paper),
    '--pm-tint': withOpacity(tintColor, tint),
    '--pm-line': withOpacity(blackOrWhite, line),
    '--pm-edge': hexOf(
      visibleShade(backgrounds.slice(0, 2), mix(background, blackOrWhite, 0.4), OUTLINE_CONTRAST),
    ),
    '--pm-ink': hexOf(ink),
    '--pm-soft': text(mix(ink, background, 0.36)),
    '--pm-primary': text(main),
    '--pm-primary-alt': text(second),
    '--pm-secondary-alt': text(muted),
    '--pm-gray': text([173, 173, 173]),
    '--pm-error': text(isDark ? [255, 138, 122] : [168, 39, 27]),
    '--pm-success': text(isDark ? [124, 205, 156] : [29, 100, 64]),
    '--pm-warning': text(isDark ? [255, 205, 110] : [140, 84, 0]),
    // A button that has almost the same colour as its background needs an outline.
    '--pm-fill-edge': lowContrastFill
      ? hexOf(visibleShade([background], lowContrastFill, OUTLINE_CONTRAST))
      : 'transparent',
  }
}

/** The CSS variables for the fill and the text of a button. */
export function variablesForButton(color: Rgb, storeColors: StoreColors): CssDeclarations {
  return {
    '--pm-fill': hexOf(color),
    '--pm-on-fill': hexOf(textColorOn(color, storeColors.background)),
  }
}

/**
 * The background of product pictures. It is light in every store, because bottles are dark, and many
 * photographs have a white background themselves.
 */
export function getPictureBackground({ background, main }: StoreColors): Rgb {
  if (blackOrWhiteOn(background) === WHITE) return mix(WHITE, background, 0.14)
  return mix(mix(WHITE, main, 0.025), BLACK, 0.035)
}

function withOpacity(color: Rgb, opacity: number) {
  return `rgb(${color.join(' ')} / ${opacity * 100}%)`
}
