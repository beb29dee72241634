import { color_scheme } from '../../../bridge/colors/color-scheme'

/**
 * The app begins as it looked the last time. Its colours come with its configuration: until then a
 * dark store would be white, and one that can't be reached in nobody's colours.
 */
export function showLastColors(app: string) {
  try {
    color_scheme.update(JSON.parse(localStorage.getItem(keyOf(app)) ?? '{}'))
  } catch {
    color_scheme.update()
  }
}

export function keepColors(app: string) {
  try {
    localStorage.setItem(keyOf(app), JSON.stringify(color_scheme.getColorScheme()))
  } catch {
    // The next start looks like the first one.
  }
}

const keyOf = (app: string) => `colors of ${app}`
