/** A store's events and wine clubs: what is for sale elsewhere on the page. They come together. */
export { ClubPage } from './clubs/club-page'
export { ClubsList } from './clubs/clubs-list'
export { WineClubs } from './clubs/wine-clubs'
export { EventsBrowser } from './events/events-browser'
export { EventsList, SingleEventRow } from './events/events-list'
