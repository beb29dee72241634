import { timeRedraw } from '../../src/view/redraw.bench'

/** Runs in the browser: what is measured there is called from outside. */
Object.assign(globalThis, { timeRedraw })
