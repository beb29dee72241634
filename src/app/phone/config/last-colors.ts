import { color_scheme } from '../../../bridge/colors/color-scheme'

/**
 * Shows the colours of the app's last start until the app's configuration has loaded, which has the current
 * colours. Without them, a dark store would be white at first, and would stay white without a connection.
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
