import { measureTileSpeed } from '../../src/elements/catalogue/tiles.bench'
import { measureListDrawing } from '../../src/store-front/browser/products-browser.bench'
import { measureTileRedraw } from '../../src/view/redraw.bench'

/**
 * `drawing.ts` runs this script in a browser's page, and then calls these functions there. They measure how
 * long it takes to draw products.
 */
const redrawBench = { measureTileSpeed, measureListDrawing, measureTileRedraw }
Object.assign(globalThis, { redrawTests: redrawBench })
export type RedrawBench = typeof redrawBench
