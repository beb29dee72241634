import type { ComponentType } from 'preact'
import { element } from '../define-element'
import type { SearchBox } from './search-box'

/** A search field for a merchant's own header: drawn by `SearchBox`, which may be still to come. */
export function searchBoxOf(view: ComponentType<SearchBox['props']>) {
  return element({
    name: 'pm-elements.search-box',
    view,
    inputs: ['merchantId', 'shopPage'],
    defaults: { merchantId: '', shopPage: '' },
  })
}
