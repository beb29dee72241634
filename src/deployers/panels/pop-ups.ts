/*
 * Defines five pop-ups, each starting from `createPopUpDefaults` and adding its id and, where
 * needed, settings and listeners. The listeners turn messages from a widget into calls on
 * `SidePanels`, which signs the shopper in, shows something in the cart or shows a product in the
 * shop. `POP_UP_PANELS` collects the definitions under the names by which other code asks for
 * them.
 */
import { EventsWidget } from '../../widgets/events-widget'
import { GiftCardsWidget } from '../../widgets/gift-cards-widget'
import { NotificationsWidget } from '../../widgets/notifications-widget'
import { OrderHistoryWidget } from '../../widgets/order-history-widget'
import { WineClubWidget } from '../../widgets/wine-club-widget'
import type { PanelDefinition } from './panel-definition'
import { createPopUpDefaults } from './pop-up-defaults'

const wineClub: PanelDefinition<WineClubWidget> = {
  ...createPopUpDefaults(WineClubWidget, ({ shouldLinkToPlanPage }) => ({
    should_link_to_plan_page: shouldLinkToPlanPage,
    starts_with_list: true,
  })),
  idPrefix: 'pellmora-wine-club',
  analyticsPath: 'wineClub',

  addListeners(clubs, panels) {
    // `signInAndReturn` returns a promise to the clubs' page. Once the shopper has signed in, that page opens
    // what they have tapped, like a club's checkout.
    clubs.on('goToLogin', () => panels.signInAndReturn('wineClub'))
    // This request and the next are carried out by the cart's widget, which `showInCart` hands to
    // the callback. `void` drops the promise, so the clubs' page gets no result to wait for.
    clubs.on('goToCheckout', club => void panels.showInCart(cart => cart.wineClubCheckout(club)))
    clubs.on(
      'showDetails',
      club => void panels.showInCart(cart => cart.wineClubSubscriptionInfo(club)),
    )
  },
}

const orderHistory: PanelDefinition<OrderHistoryWidget> = {
  ...createPopUpDefaults(OrderHistoryWidget),
  idPrefix: 'pellmora-order-history',
  analyticsPath: 'orderHistory',
  movesFloatingButtons: true,

  addListeners(orders, panels) {
    // The clubs' listener returns this promise, but here it is dropped, so the orders' page isn't
    // told through it when the sign-in ends.
    orders.on('goToLogin', () => void panels.signInAndReturn('orderHistory'))
    orders.on('openViews', () => panels.close('orderHistory'))
    orders.on('openProduct', product => panels.showInShop('orderHistory', product))
  },
}

const giftCards: PanelDefinition<GiftCardsWidget> = {
  ...createPopUpDefaults(GiftCardsWidget),
  idPrefix: 'pellmora-gift-cards',

  addListeners(cards, panels) {
    cards.on('goToCheckout', () => void panels.showInCart(cart => cart.goToCheckout()))
  },
}

const notifications: PanelDefinition<NotificationsWidget> = {
  ...createPopUpDefaults(NotificationsWidget),
  idPrefix: 'pellmora-notifications',
}

/**
 * `store_front_url` leaves out the query and the hash: on "/wines?id=3#top" the path part is just
 * "/wines". Without a configuration, `associated_merchants` is `undefined`.
 */
const events: PanelDefinition<EventsWidget> = {
  ...createPopUpDefaults(EventsWidget, ({ config }) => ({
    associated_merchants: config?.merchantConfigs,
    store_front_url: location.origin + location.pathname,
  })),
  idPrefix: 'pellmora-events',

  addListeners(list, panels) {
    list.on('openProduct', product => panels.showInShop('events', product))
  },
}

/**
 * The panels of a merchant's main shop page besides the cart, the account and the chat, in the order in which
 * they load.
 */
export const POP_UP_PANELS = { wineClub, orderHistory, giftCards, notifications, events }
