import { timeList } from '../../src/store-front/browser/products-browser.bench'
import { timeTiles } from '../../src/view/redraw.bench'

/** Runs in the browser: what is measured there is called from outside. */
Object.assign(globalThis, { timeList, timeTiles })
