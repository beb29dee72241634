import * as encode from '../../src/client/encode.bench'
import * as cart from '../../src/models/cart.bench'
import { formatRatio, type Rows } from './row'

/** Measures the speed of the cart, and of the code that encodes requests to the backend. */
export async function* measureModels(): Rows {
  yield { title: encode.title, measured: formatRatio(await encode.default()), limit: 'at most 3' }
  yield { title: cart.title, measured: formatRatio(await cart.default()), limit: 'at most 10' }
}
