/** The views of a store's events and wine clubs, which load as one script. */
export { ClubPage } from './clubs/club-page'
export { ClubsList } from './clubs/clubs-list'
export { StoreClubs } from './clubs/store-clubs'
export { EventsList, SingleEventRow } from './events/events-list'
export { EventsWithFilter } from './events/events-with-filter'
