import type { ComponentType } from 'preact'
import { checkedElementSpec } from '../define-element'
import type { SearchBox } from './search-box'

/** Describes the custom element of a search field. `view` is `SearchBox`, or a `lazyView` that loads it. */
export function searchBoxElementSpec(view: ComponentType<SearchBox['props']>) {
  return checkedElementSpec({
    name: 'pm-elements.search-box',
    view,
    inputs: ['merchantId', 'shopPage'],
    defaults: { merchantId: '', shopPage: '' },
  })
}
