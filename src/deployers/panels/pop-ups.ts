import { EventsWidget } from '../../widgets/events-widget'
import { GiftCardsWidget } from '../../widgets/gift-cards-widget'
import { NotificationsWidget } from '../../widgets/notifications-widget'
import { OrderHistoryWidget } from '../../widgets/order-history-widget'
import { WineClubWidget } from '../../widgets/wine-club-widget'
import type { PanelDefinition } from './panel-definition'
import { popUpDefinition } from './pop-up-definition'

const wineClub: PanelDefinition<WineClubWidget> = {
  ...popUpDefinition(WineClubWidget, ({ shouldLinkToPlanPage }) => ({
    should_link_to_plan_page: shouldLinkToPlanPage,
    starts_with_list: true,
  })),
  id: 'pellmora-wine-club',
  pageView: ['wineClub', 'wineClub'],

  connect(clubs, page) {
    // The clubs' page waits for the sign-in, and then shows what the shopper has asked for.
    clubs.on('goToLogin', () => page.signInAndReturn('wineClub'))
    clubs.on('goToCheckout', club => void page.showInCart(cart => cart.wineClubCheckout(club)))
    clubs.on(
      'showDetails',
      club => void page.showInCart(cart => cart.wineClubSubscriptionInfo(club)),
    )
  },
}

const orderHistory: PanelDefinition<OrderHistoryWidget> = {
  ...popUpDefinition(OrderHistoryWidget),
  id: 'pellmora-order-history',
  pageView: ['orderHistory', 'orderHistory'],
  movesButtons: true,

  connect(orders, page) {
    orders.on('goToLogin', () => void page.signInAndReturn('orderHistory'))
    orders.on('openViews', () => page.close('orderHistory'))
    orders.on('openProduct', product => page.showInShop('orderHistory', product))
  },
}

const giftCards: PanelDefinition<GiftCardsWidget> = {
  ...popUpDefinition(GiftCardsWidget),
  id: 'pellmora-gift-cards',

  connect(cards, page) {
    cards.on('goToCheckout', () => void page.showInCart(cart => cart.goToCheckout()))
  },
}

const notifications: PanelDefinition<NotificationsWidget> = {
  ...popUpDefinition(NotificationsWidget),
  id: 'pellmora-notifications',
}

const events: PanelDefinition<EventsWidget> = {
  ...popUpDefinition(EventsWidget, ({ config }) => ({
    associated_merchants: config?.merchantConfigs,
    store_front_url: location.origin + location.pathname,
  })),
  id: 'pellmora-events',

  connect(list, page) {
    list.on('openProduct', product => page.showInShop('events', product))
  },
}

/** The panels that a whole shop has besides the cart and the account, in the order in which they load. */
export const POP_UPS = { wineClub, orderHistory, giftCards, notifications, events }
