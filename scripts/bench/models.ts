import * as encode from '../../src/client/encode.bench'
import * as cart from '../../src/models/cart.bench'
import { type Rows, ratio } from './row'

export async function* models(): Rows {
  yield { what: encode.name, measured: ratio(await encode.default()), wanted: 'at most 3' }
  yield { what: cart.name, measured: ratio(await cart.default()), wanted: 'at most 10' }
}
