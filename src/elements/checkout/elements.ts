import { lateView } from '../../pieces/late-view'
import { withStyleSheet } from '../../tools/late-scripts'
import { elementSpec } from '../define-element'
import { clubPageElementSpec, wineClubsElementSpec } from './clubs/club-elements'
import { eventsElementSpec } from './events/events-element'

/**
 * Loads the script of a custom element together with the style sheet that all elements of this folder share.
 * Few pages have such an element, so both load only there.
 */
const withStyles = <Part>(part: Promise<Part>) => withStyleSheet(part, 'styles/checkout_elements')

const Checkout = lateView(async () => (await withStyles(import('./checkout'))).Checkout)

const loadEventsAndClubs = () => withStyles(import('./lists'))
// `EventsWithFilter` and `WineClubs` themselves load a store's events and clubs. The lists show events and
// clubs that the page sets.
const EventsWithFilter = lateView(async () => (await loadEventsAndClubs()).EventsWithFilter)
const EventsList = lateView(async () => (await loadEventsAndClubs()).EventsList)
const SingleEventRow = lateView(async () => (await loadEventsAndClubs()).SingleEventRow)
const WineClubs = lateView(async () => (await loadEventsAndClubs()).WineClubs)
const ClubsList = lateView(async () => (await loadEventsAndClubs()).ClubsList)
const ClubPage = lateView(async () => (await loadEventsAndClubs()).ClubPage)
// Hardly any page has this wizard, so it has a script of its own.
const CorporateOrders = lateView(
  async () => (await withStyles(import('./gifts/corporate-orders'))).CorporateOrders,
)

/**
 * The elements that sell something without a cart. Merchants' pages use these names and inputs: never change
 * them.
 */
export const CHECKOUT_ELEMENTS = [
  elementSpec({
    name: 'pm-elements.checkout',
    view: Checkout,
    inputs: ['merchantId', 'context', 'contextId'],
  }),
  eventsElementSpec(EventsWithFilter),
  elementSpec({
    name: 'pm-elements.events-container',
    view: EventsList,
    inputs: ['events', 'eventClick'],
  }),
  elementSpec({
    name: 'pm-elements.single-event-row',
    view: SingleEventRow,
    inputs: ['event'],
    jsonInputs: ['event'],
  }),
  wineClubsElementSpec(WineClubs),
  elementSpec({
    name: 'pm-elements.clubs-list',
    view: ClubsList,
    inputs: ['clubs'],
    defaults: { clubs: [] },
    events: ['clubSelectedCallback', 'subscribeToClubCallback'],
  }),
  clubPageElementSpec(ClubPage),
  elementSpec({
    name: 'pm-elements.corporate-orders',
    view: CorporateOrders,
    inputs: ['merchantId', 'containerId'],
  }),
]
