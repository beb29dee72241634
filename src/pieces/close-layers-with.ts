import { dismissAllLayers } from './layer'

/**
 * Closes all layers when the element with this id leaves the page. A merchant's router can replace the shop
 * by another page, which the shopper couldn't use while a layer of ours covers it.
 */
export function closeLayersWith(id: string) {
  const page = document
  const isInPage = () => page.getElementById(id) !== null
  let wasInPage = isInPage()
  new MutationObserver(() => {
    const isRemoved = wasInPage && !isInPage()
    wasInPage = isInPage()
    if (isRemoved) dismissAllLayers()
  }).observe(page, { childList: true, subtree: true })
}
