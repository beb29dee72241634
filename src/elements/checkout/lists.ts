/** The views of a store's events and wine clubs, which load as one script. */
export { ClubPage } from './clubs/club-page'
export { ClubsList } from './clubs/clubs-list'
export { WineClubs } from './clubs/wine-clubs'
export { EventsBrowser } from './events/events-browser'
export { EventsList, SingleEventRow } from './events/events-list'
