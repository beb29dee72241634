import '../../tools/late-scripts'
import { errorLog } from '../page/log'
import { createColorScheme } from './store-colors'

const sheet = () => import('./lasting-colors')

/**
 * The same for merchants' pages. Most have all that is ours in frames, and show none of the store's colours
 * themselves: what writes their sheet comes with the first that do.
 */
export const lateColorScheme = createColorScheme(() => {
  sheet()
    // A phone's connection may have dropped just this one script.
    .catch(sheet)
    .then(({ color_scheme }) => color_scheme.update())
    .catch(reason => errorLog('The store’s colours did not come:', reason))
})
