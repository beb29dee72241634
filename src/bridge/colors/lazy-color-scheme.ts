import '../../tools/late-scripts'
import { errorLog } from '../page/log'
import { createColorSchemeService } from './store-colors'

const loadColorsScript = () => import('./lasting-colors')

/**
 * The store's colours on a merchant's page. Most merchants' pages show our screens only in frames, and need
 * no style sheet with these colours. So the script that writes the style sheet loads only when code on the
 * page sets colours for the first time.
 */
export const lazyColorScheme = createColorSchemeService(() => {
  loadColorsScript()
    // A second try, as a phone's connection can lose a single script.
    .catch(loadColorsScript)
    .then(({ color_scheme }) => color_scheme.update())
    .catch(reason => errorLog('The store’s colours did not come:', reason))
})
