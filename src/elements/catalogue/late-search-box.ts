import { lateView } from '../../pieces/late-view'
import { searchBoxOf } from './search-box-of'

/** For pages of ours, which have search fields of their own. */
export const LATE_SEARCH_BOX = searchBoxOf(
  lateView(async () => (await import('./search-box')).SearchBox),
)
