/*
 * Connects the shared pages for orders, events, gift cards and chat to the phone app. The screens
 * take the store from currentStore while they render, and turn the pages' callbacks into
 * navigation, actions or requests. Those callbacks start promises that nobody awaits, so they hand
 * them to inBackground.
 */
import { OrderHistory } from '../../../account/order-history/order-history'
import { ConversationPage } from '../../../chat/conversation-page'
import type { EventRecord } from '../../../client/records/event'
import type { GiftCardRecord } from '../../../client/records/gift-card'
import { Events } from '../../../events/events'
import { SingleEvent } from '../../../events/single-event'
import { GiftCards } from '../../../gift-cards/gift-cards'
import { customerService } from '../../../shopper/customer-service'
import { loadWithSpinner } from '../../../shopper/load-with-spinner'
import { inBackground } from '../../../tools/in-background'
import { appRouter, type PhoneScreens } from '../app-router'
import { appActions } from '../browse/app-actions'
import { productsNavigation } from '../browse/products-navigation'
import { appConfig } from '../config/app-config-service'
import { currentStore } from '../current-store'
import { nativeShell } from '../device/native-shell-service'
import { chatSession } from '../messages/chat-session'
import { AlwaysFreshScreen } from './always-fresh-screen'

/**
 * Read at each call, because the current store can change while the app runs.
 */
const currentStoreId = () => currentStore().merchant.id
const goToLogin = () => inBackground(appRouter().go('login'))

/**
 * Two keys work together: the outer screen starts over with each visit, and the inner one with
 * each store.
 */
export function OrderHistoryScreen() {
  return (
    <AlwaysFreshScreen>
      <OrderHistory
        key={currentStoreId()}
        merchantId={currentStoreId()}
        onGoToLogin={goToLogin}
        onGoShopping={() => inBackground(productsNavigation().goBackToHome())}
      />
    </AlwaysFreshScreen>
  )
}

/** Opens an event. If another store of the app sells its tickets, the app first changes to that store. */
const openEvent = ({ id, merchant_id }: EventRecord) =>
  inBackground(appActions().performAction('openEvent', { event_id: id, merchant_id }))

/**
 * A changed filter is written into the screen's parameters, so it belongs to the screen's place in
 * the navigation and not just to the list.
 */
export function EventsScreen() {
  return (
    <div class="pm-content">
      <Events
        merchantId={currentStoreId()}
        associatedMerchants={appConfig().getParam('appConfigRaw')}
        onEventClick={openEvent}
        onFilterChange={filter_params => appRouter().updateParams({ filter_params })}
      />
    </div>
  )
}

/**
 * The key needs both ids, since either can change while the screen stays open. The space keeps
 * pairs apart: store 1 with event 23 gives "1 23", and store 12 with event 3 gives "12 3".
 */
export function SingleEventScreen({ event_id }: PhoneScreens['singleEvent']) {
  return (
    <div class="pm-content">
      <SingleEvent
        key={`${currentStoreId()} ${event_id}`}
        merchantId={currentStoreId()}
        eventId={event_id}
        isPhone={nativeShell().isPhone()}
      />
    </div>
  )
}

/**
 * A change of credit requests the customer's data for this store again, because that data is kept
 * outside this page.
 */
export function GiftCardScreen() {
  return (
    <div class="pm-content">
      <GiftCards
        key={currentStoreId()}
        merchantId={currentStoreId()}
        onBuy={card => inBackground(buy(card))}
        onCreditChange={() =>
          inBackground(customerService().getMerchantRelatedInfo({ id: currentStoreId() }))
        }
      />
    </div>
  )
}

/**
 * The code for buying is imported only when a shopper buys a card. If loadWithSpinner yields
 * nothing, the purchase ends here without opening a checkout.
 */
async function buy(card: GiftCardRecord) {
  const sale = await loadWithSpinner(() => import('../../../gift-cards/buy-gift-card'))
  await sale?.openGiftCardPurchaseCheckout(currentStoreId(), card)
}

/**
 * The participants come from the chat session and are spread into the page's props at each render.
 */
export function ChatScreen() {
  return <ConversationPage {...chatSession().rememberParticipants()} onGoToLogin={goToLogin} />
}
