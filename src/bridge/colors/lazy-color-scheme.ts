import '../../tools/late-scripts'
import { errorLog } from '../page/log'
import { createColorSchemeService } from './store-colors'

const loadColorsScript = () => import('./lasting-colors')

/**
 * The store's colours on a merchant's page. Most of these pages show our screens only in frames, and never
 * need the colours themselves. So the script with the style sheet loads when a colour is first set.
 */
export const lazyColorScheme = createColorSchemeService(() => {
  loadColorsScript()
    // Tries a second time, because a phone's connection can lose a single script.
    .catch(loadColorsScript)
    .then(({ color_scheme }) => color_scheme.update())
    .catch(reason => errorLog('The store’s colours did not come:', reason))
})
