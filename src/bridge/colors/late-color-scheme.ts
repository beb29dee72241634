import '../../tools/late-scripts'
import { errorLog } from '../page/log'
import { createColorScheme } from './store-colors'

const loadSheet = () => import('./lasting-colors')

/**
 * The store's colours for merchants' pages. Most of these show our screens only in frames, and need no
 * style sheet in the store's colours, so the script that writes it loads on the first update.
 */
export const lateColorScheme = createColorScheme(() => {
  loadSheet()
    // A second try, as a phone's connection can lose a single script.
    .catch(loadSheet)
    .then(({ color_scheme }) => color_scheme.update())
    .catch(reason => errorLog('The store’s colours did not come:', reason))
})
