import { lateView } from '../../pieces/late-view'
import { searchBoxElement } from './search-box-element'

/** For pages of ours, which have search fields of their own. */
export const LATE_SEARCH_BOX = searchBoxElement(
  lateView(async () => (await import('./search-box')).SearchBox),
)
