import { color_scheme } from '../../../bridge/colors/color-scheme'

/**
 * Starts the app with the colours of its last start. The current ones load with the configuration: until
 * then a dark store would be white, and without a connection the app would stay in the default colours.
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
