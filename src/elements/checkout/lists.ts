/** A store's events: what is for sale elsewhere on the page. */
export { EventsBrowser } from './events/events-browser'
export { EventsList, SingleEventRow } from './events/events-list'
