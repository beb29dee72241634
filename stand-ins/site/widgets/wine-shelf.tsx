import { mount, refresh } from '../../../src/view/refresh'
import { hostPage } from '../pieces/host-page'
import { Shelf } from './cart/shelf'

const { Orvix, pellmoraWidget } = hostPage

/** Two products of which few bottles are left, and one from another store. */
const PICKS = {
  '64b0c7d1e2f3a4b5c6d7e801': ['hoshinatsu-blended', 'cutbank-bourbon'],
  '64b0c7d1e2f3a4b5c6d7e802': ['thistlewick-gin'],
}

pellmoraWidget.pageLoaded = () => {
  const cart = new Orvix.CartStore('StoreFront', refresh)
  const { remote_function } = pellmoraWidget.utils
  mount(() => <Shelf cart={cart} picks={PICKS} remote={remote_function} />, document.body)
}
