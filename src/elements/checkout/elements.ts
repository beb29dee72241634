import type { EventRecord } from '../../client/records/event'
import { lazyView } from '../../pieces/lazy-view'
import { withStyleSheet } from '../../tools/late-scripts'
import { checkedElementSpec } from '../define-element'
import { clubPageElementSpec, storeClubsElementSpec } from './clubs/club-elements'
import { storeEventsElementSpec } from './events/events-element'

/** Loads a view's script together with the style sheet for events, clubs and checkouts. */
const withStyles = <Part>(part: Promise<Part>) => withStyleSheet(part, 'styles/checkout_elements')

const Checkout = lazyView(async () => (await withStyles(import('./checkout'))).Checkout)

const loadEventAndClubViews = () => withStyles(import('./lists'))
// `EventsWithFilter` and `StoreClubs` load a store's events and clubs. `EventsList` and `ClubsList` only show
// events and clubs that the page sets.
const EventsWithFilter = lazyView(async () => (await loadEventAndClubViews()).EventsWithFilter)
const EventsList = lazyView(async () => (await loadEventAndClubViews()).EventsList)
const SingleEventRow = lazyView(async () => (await loadEventAndClubViews()).SingleEventRow)
const StoreClubs = lazyView(async () => (await loadEventAndClubViews()).StoreClubs)
const ClubsList = lazyView(async () => (await loadEventAndClubViews()).ClubsList)
const ClubPage = lazyView(async () => (await loadEventAndClubViews()).ClubPage)
// Hardly any page has this wizard, so it has a script of its own.
const CompanyGiftsWizard = lazyView(
  async () => (await withStyles(import('./gifts/company-gifts-wizard'))).CompanyGiftsWizard,
)

/** Merchants' pages use the names and inputs of these elements: never change them. */
export const PURCHASE_ELEMENTS = [
  checkedElementSpec({
    name: 'pm-elements.checkout',
    view: Checkout,
    inputs: ['merchantId', 'context', 'contextId'],
  }),
  storeEventsElementSpec(EventsWithFilter),
  checkedElementSpec({
    name: 'pm-elements.events-container',
    view: EventsList,
    inputs: ['events', 'eventClick'],
    defaults: { events: [] },
  }),
  checkedElementSpec({
    name: 'pm-elements.single-event-row',
    view: SingleEventRow,
    inputs: ['event'],
    jsonInputs: ['event'],
    defaults: { event: {} as EventRecord },
  }),
  storeClubsElementSpec(StoreClubs),
  checkedElementSpec({
    name: 'pm-elements.clubs-list',
    view: ClubsList,
    inputs: ['clubs'],
    defaults: { clubs: [] },
    events: ['clubSelectedCallback', 'subscribeToClubCallback'],
  }),
  clubPageElementSpec(ClubPage),
  checkedElementSpec({
    name: 'pm-elements.corporate-orders',
    view: CompanyGiftsWizard,
    inputs: ['merchantId', 'containerId'],
  }),
]
