import * as encode from '../../src/client/encode.bench'
import * as cart from '../../src/models/cart.bench'
import { type Rows, ratio } from './row'

export async function* models(): Rows {
  yield { title: encode.name, measured: ratio(await encode.default()), limit: 'at most 3' }
  yield { title: cart.name, measured: ratio(await cart.default()), limit: 'at most 10' }
}
