import { connectShopElements } from './pieces/connect-shop-elements'
import { prepareElementPage } from './pieces/prepare-element-page'

prepareElementPage(connectShopElements)
