import { mount, redraw } from '../../../src/view/redraw'
import { pageGlobals } from '../pieces/page-globals'
import { Shelf } from './cart/shelf'

const { Orvix, pellmoraWidget } = pageGlobals

/** A product with only two bottles left, one with many, and one from another store. */
const PRODUCT_IDS_BY_STORE = {
  '64b0c7d1e2f3a4b5c6d7e801': ['hoshinatsu-blended', 'cutbank-bourbon'],
  '64b0c7d1e2f3a4b5c6d7e802': ['thistlewick-gin'],
}

pellmoraWidget.pageLoaded = () => {
  const cart = new Orvix.CartStore('StoreFront', redraw)
  const { remote_function } = pellmoraWidget.utils
  mount(
    () => (
      <Shelf
        cart={cart}
        productIdsByStore={PRODUCT_IDS_BY_STORE}
        remoteFunctions={remote_function}
      />
    ),
    document.body,
  )
}
