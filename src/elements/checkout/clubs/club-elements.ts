import type { ComponentType } from 'preact'
import { toElementSpec } from '../../define-element'
import type { ClubPage } from './club-page'
import type { StoreClubs } from './store-clubs'

// Both functions describe a custom element. `view` is its component, or a `lateView` that loads the component
// when a page first shows the element.

export function storeClubsElementSpec(view: ComponentType<StoreClubs['props']>) {
  return toElementSpec({
    name: 'pm-elements.wine-clubs',
    view,
    inputs: ['merchant', 'clubSelectedCallback', 'subscribeToClubCallback'],
  })
}

export function clubPageElementSpec(view: ComponentType<Parameters<typeof ClubPage>[0]>) {
  return toElementSpec({
    name: 'pm-elements.club-container',
    view,
    inputs: ['club'],
    events: ['subscribeClub', 'showDetails'],
  })
}
