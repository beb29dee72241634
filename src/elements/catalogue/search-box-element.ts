import type { ComponentType } from 'preact'
import { elementSpec } from '../define-element'
import type { SearchBox } from './search-box'

/** A search field for a merchant's own header: drawn by `SearchBox`, which may be still to come. */
export function searchBoxElement(view: ComponentType<SearchBox['props']>) {
  return elementSpec({
    name: 'pm-elements.search-box',
    view,
    inputs: ['merchantId', 'shopPage'],
    defaults: { merchantId: '', shopPage: '' },
  })
}
