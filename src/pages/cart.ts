import { CartController } from '../app/cart-controller'
import { whenPageLoaded } from '../bridge/page-loaded'
import { type Pages, showPage } from '../common/show-page'
import type { BodyIdsOf } from './served'

const pages: Pages<BodyIdsOf<'scripts/cart'>> = {
  starter: { Cart: CartController },
}
whenPageLoaded(element => showPage(pages, element))
