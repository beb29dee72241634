import { lateView } from '../../pieces/late-view'
import { searchBoxElementSpec } from './search-box-element'

/**
 * The search box for our own pages. Most of these pages have a search field of their own, and don't need this
 * box. So its script loads only when a page has this element.
 */
export const LAZY_SEARCH_BOX_SPEC = searchBoxElementSpec(
  lateView(async () => (await import('./search-box')).SearchBox),
)
