/*
 * Once the page has loaded, applies the colors of a fetched web config and then opens the element
 * shop.
 */
import { openElementShop } from '../pieces/element-shop'
import { hostPage } from '../pieces/host-page'

const { pellmoraWidget } = hostPage

pellmoraWidget.pageLoaded = async () => {
  const { color_scheme, resource_storage } = pellmoraWidget.utils
  const config = await resource_storage.fetchWebConfig('tarrow-finch')
  color_scheme.updateFromConfig(config?.colors)
  openElementShop()
}
