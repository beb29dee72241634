import { lazyView } from '../../pieces/lazy-view'
import { searchBoxElementSpec } from './search-box-element'

/**
 * The custom element `pm-elements.search-box` for the pages of the shop. Most of them have another search
 * field, so the script of `SearchBox` loads only when a page has this element.
 */
export const LAZY_SEARCH_BOX_ELEMENT = searchBoxElementSpec(
  lazyView(async () => (await import('./search-box')).SearchBox),
)
