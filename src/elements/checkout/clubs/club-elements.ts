import type { ComponentType } from 'preact'
import type { ClubRecord } from '../../../client/records/club'
import { checkedElementSpec } from '../../define-element'
import type { ClubPage } from './club-page'
import type { StoreClubs } from './store-clubs'

/**
 * Describes the custom element with a store's wine clubs. `view` is `StoreClubs`, or a `lazyView` that loads
 * `StoreClubs` when a page first shows the element.
 */
export function storeClubsElementSpec(view: ComponentType<StoreClubs['props']>) {
  return checkedElementSpec({
    name: 'pm-elements.wine-clubs',
    view,
    inputs: ['merchant', 'clubSelectedCallback', 'subscribeToClubCallback'],
  })
}

/**
 * Describes the custom element with the page of one wine club. `view` is `ClubPage`, or a `lazyView` that loads
 * `ClubPage` when a page first shows the element.
 */
export function clubPageElementSpec(view: ComponentType<Parameters<typeof ClubPage>[0]>) {
  return checkedElementSpec({
    name: 'pm-elements.club-container',
    view,
    inputs: ['club'],
    defaults: { club: {} as ClubRecord },
    events: ['subscribeClub', 'showDetails'],
  })
}
