/*
 * Describes the custom elements for a store's clubs and for one club, around views that the caller
 * passes in. The view modules are imported as types only, so these descriptions don't load them.
 */
import type { ComponentType } from 'preact'
import { element } from '../../define-element'
import type { ClubPage } from './club-page'
import type { WineClubs } from './wine-clubs'

// The views may be still to come.

export function wineClubsOf(view: ComponentType<WineClubs['props']>) {
  return element({
    name: 'pm-elements.wine-clubs',
    view,
    inputs: ['merchant', 'clubSelectedCallback', 'subscribeToClubCallback'],
  })
}

export function clubContainerOf(view: ComponentType<Parameters<typeof ClubPage>[0]>) {
  return element({
    name: 'pm-elements.club-container',
    view,
    inputs: ['club'],
    events: ['subscribeClub', 'showDetails'],
  })
}
