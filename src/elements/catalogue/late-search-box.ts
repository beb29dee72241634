import { lateView } from '../../pieces/late-view'
import { searchBoxElement } from './search-box-element'

/**
 * The search box for our own pages. They seldom need it, because they have search fields of their own. So its
 * script loads only when a page has this element.
 */
export const LATE_SEARCH_BOX = searchBoxElement(
  lateView(async () => (await import('./search-box')).SearchBox),
)
