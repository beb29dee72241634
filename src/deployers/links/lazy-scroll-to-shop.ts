/*
 * Loads the scrolling code only when one of these functions is first called. They return at once,
 * so callers can't tell when the page has scrolled.
 */
import '../../tools/late-scripts'
import { inBackground } from '../../tools/in-background'

const load = () => import('./scroll-to-shop')

export function scrollToProduct(shop: Element) {
  inBackground(load().then(script => script.scrollToProduct(shop)))
}

export function scrollToShopWhenPossible(shop: Element) {
  inBackground(load().then(script => script.scrollToShopWhenPossible(shop)))
}

export function scrollToElementWhenPossible(element: Element) {
  inBackground(load().then(script => script.scrollToElementWhenPossible(element)))
}
