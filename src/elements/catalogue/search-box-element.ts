import type { ComponentType } from 'preact'
import { elementSpec } from '../define-element'
import type { SearchBox } from './search-box'

/**
 * The element of a search field for a merchant's own header. `view` is `SearchBox`, or a `lateView` of it,
 * whose script loads later.
 */
export function searchBoxElementSpec(view: ComponentType<SearchBox['props']>) {
  return elementSpec({
    name: 'pm-elements.search-box',
    view,
    inputs: ['merchantId', 'shopPage'],
    defaults: { merchantId: '', shopPage: '' },
  })
}
