import { color_scheme } from '../../../bridge/colors/color-scheme'

/**
 * Shows the colours of the app's last start until the current colours have loaded. Otherwise even a store
 * with a dark design would start with a white screen.
 */
export function showLastColors(app: string) {
  try {
    color_scheme.update(JSON.parse(localStorage.getItem(storageKey(app)) ?? '{}'))
  } catch {
    color_scheme.update()
  }
}

export function saveColors(app: string) {
  try {
    localStorage.setItem(storageKey(app), JSON.stringify(color_scheme.getColorScheme()))
  } catch {
    // Without storage, each start begins in the default colours.
  }
}

const storageKey = (app: string) => `colors of ${app}`
