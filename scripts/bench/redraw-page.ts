import { measureTileSpeed } from '../../src/elements/catalogue/tiles.bench'
import { measureListDrawing } from '../../src/store-front/browser/products-browser.bench'
import { timeTiles } from '../../src/view/redraw.bench'

/** Runs in the browser, where `drawing.ts` calls these functions. */
const timers = { measureTileSpeed, measureListDrawing, timeTiles }
Object.assign(globalThis, { timers })
export type Timers = typeof timers
