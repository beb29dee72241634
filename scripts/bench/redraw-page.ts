import {
  measureKeyBesideHiddenLists,
  measureTileSpeed,
} from '../../src/elements/catalogue/tiles.bench'
import { measureListDrawing } from '../../src/store-front/browser/products-browser.bench'
import { measureTileRedraw } from '../../src/view/redraw.bench'

/** Functions that measure how long it takes to draw products. `drawing.ts` calls them in a browser's page. */
const redrawBench = {
  measureTileSpeed,
  measureListDrawing,
  measureTileRedraw,
  measureKeyBesideHiddenLists,
}
Object.assign(globalThis, { redrawBench })
export type RedrawBench = typeof redrawBench
