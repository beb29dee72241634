import { dismissAllLayers } from './layer'

/**
 * Closes pop-ups and modals when the element with this id leaves the page. A merchant's script can replace the
 * shop by another page, and a layer of ours would cover that page.
 */
export function closeLayersWhenRemoved(id: string) {
  const page = document
  const isInPage = () => page.getElementById(id) !== null
  let wasInPage = isInPage()
  new MutationObserver(() => {
    const isRemoved = wasInPage && !isInPage()
    wasInPage = isInPage()
    if (isRemoved) dismissAllLayers()
  }).observe(page, { childList: true, subtree: true })
}
