import * as encode from '../../src/client/encode.bench'
import * as cart from '../../src/models/cart.bench'
import { type BenchResultStream, formatRatio } from './result'

/** Measures the speed of the cart, and of the code that encodes requests to the backend. */
export async function* measureCartAndEncoding(): BenchResultStream {
  yield { title: encode.title, measured: formatRatio(await encode.default()), limit: 'at most 3' }
  yield { title: cart.title, measured: formatRatio(await cart.default()), limit: 'at most 10' }
}
