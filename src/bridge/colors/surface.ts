import { BLACK, blackOrWhiteOn, contrast, hexOf, mix, type Rgb, textColorOn, WHITE } from './rgb'
import { visibleShade } from './visible-shade'

/** What a store's surfaces and what stands on them are made of. */
export interface StoreColors {
  ground: Rgb
  main: Rgb
  alt: Rgb
  /** For what stands back. */
  quiet: Rgb
}

export type Properties = Record<string, string>

/** With a margin, because shades are rounded. */
const TEXT = 4.6
const OUTLINE = 3.1

/**
 * Everything that the style sheets draw with, for whatever stands on a ground: a style sheet can't
 * measure contrast, so each ground brings its own shades of the store's colours.
 */
export function surfaceProperties(ground: Rgb, { main, alt, quiet }: StoreColors): Properties {
  const end = blackOrWhiteOn(ground)
  const isDark = end === WHITE
  const [tint, line] = isDark ? [0.09, 0.2] : [0.05, 0.15]
  // On middling grounds, where any step towards the text would hide it, a tint goes the other way.
  const tone = contrast(ground, end) > 6.5 ? end : isDark ? BLACK : WHITE
  // Paper is lighter than the ground, unless that would cost the texts on it their contrast.
  const lighter = mix(ground, WHITE, isDark ? 0.07 : 0.7)
  const paper = contrast(lighter, end) >= 6 ? lighter : mix(ground, isDark ? BLACK : WHITE, 0.12)
  const grounds = [ground, paper, mix(ground, tone, tint), mix(paper, tone, tint)]

  const text = (color: Rgb, enough = TEXT) => hexOf(visibleShade(grounds, color, enough))
  const ink = visibleShade(grounds, mix(end, ground, 0.12), 7)
  const faint = [main, alt].find(fill => contrast(fill, ground) < 1.6)
  return {
    'color-scheme': isDark ? 'dark' : 'light',
    '--pm-ground': hexOf(ground),
    '--pm-paper': hexOf(paper),
    '--pm-tint': veil(tone, tint),
    '--pm-line': veil(end, line),
    '--pm-edge': hexOf(visibleShade(grounds.slice(0, 2), mix(ground, end, 0.4), OUTLINE)),
    '--pm-ink': hexOf(ink),
    '--pm-soft': text(mix(ink, ground, 0.36)),
    '--pm-primary': text(main),
    '--pm-primary-alt': text(alt),
    '--pm-secondary-alt': text(quiet),
    '--pm-gray': text([173, 173, 173]),
    '--pm-error': text(isDark ? [255, 138, 122] : [168, 39, 27]),
    '--pm-success': text(isDark ? [124, 205, 156] : [29, 100, 64]),
    '--pm-warning': text(isDark ? [255, 205, 110] : [140, 84, 0]),
    // A button in nearly the ground's colour still has an outline.
    '--pm-fill-edge': faint ? hexOf(visibleShade([ground], faint, OUTLINE)) : 'transparent',
  }
}

/** What a button is filled with, and its text. */
export function fillProperties(color: Rgb, store: StoreColors): Properties {
  return { '--pm-fill': hexOf(color), '--pm-on-fill': hexOf(textColorOn(color, store.ground)) }
}

/** Behind bottles it is light in every store: they are dark, and photographs come on white. */
export function pictureBackground({ ground, main }: StoreColors): Rgb {
  if (blackOrWhiteOn(ground) === WHITE) return mix(WHITE, ground, 0.14)
  return mix(mix(WHITE, main, 0.025), BLACK, 0.035)
}

function veil(color: Rgb, share: number) {
  return `rgb(${color.join(' ')} / ${share * 100}%)`
}
