import { openElementShop } from './pieces/element-shop'
import { openElementSite } from './pieces/element-site'

openElementSite(openElementShop)
