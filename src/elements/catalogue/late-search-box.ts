import { lateView } from '../../pieces/late-view'
import { searchBoxElement } from './search-box-element'

/**
 * The search box for our own pages, which seldom need it because they have search fields of their own. Its
 * script loads with the first one.
 */
export const LATE_SEARCH_BOX = searchBoxElement(
  lateView(async () => (await import('./search-box')).SearchBox),
)
