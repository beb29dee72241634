import { lazyView } from '../../pieces/lazy-view'
import { searchBoxElementSpec } from './search-box-element'

/** The shop's own pages rarely have this element, so the script of `SearchBox` loads only with the element. */
export const LAZY_SEARCH_BOX_ELEMENT = searchBoxElementSpec(
  lazyView(async () => (await import('./search-box')).SearchBox),
)
