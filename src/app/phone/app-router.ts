import type { ClubRecord } from '../../client/records/club'
import type { ProductRecord } from '../../client/records/product'
import type { RecipeRecord } from '../../client/records/recipe'
import type { SearchParams } from '../../client/records/search'
import { lazyService } from '../../tools/lazy-service'
import type { Router } from '../../view/router'
import type { OrderScreens } from '../cart-host'

/** What the app's header shows on a screen. */
export interface HeaderParams {
  /** Undefined on the home screen. */
  title?: string
  /** Whether the header has a back button. */
  canGoBack?: boolean
}

/**
 * Every screen of the phone app, with its parameters. The names can't change, because the menus in the
 * backend's configuration name the screens, too.
 */
export interface PhoneScreens extends OrderScreens {
  /** The app's first screen, while it starts. Later, this name leads to the home screen. */
  core: object
  /** The home screen. */
  'core.views': HeaderParams
  /**
   * A category's page with shelves: rows of products and banners that the store has arranged. The backend
   * calls such an arrangement a container.
   */
  'core.container': HeaderParams & { containerId?: string; queryParams?: SearchParams }
  /** A list of products, found by a search or a filter. */
  'core.products': HeaderParams & {
    queryParams?: SearchParams
    /** HTML above the list. */
    sectionText?: string
  }
  /** Similar products, after the scan of a bottle that the store doesn't have. */
  'core.barcodeNotInStock': HeaderParams & {
    product?: ProductRecord
    otherProducts?: ProductRecord[]
  }
  'core.product': HeaderParams & { product?: ProductRecord }

  /** The cart, not the checkout. */
  checkout: HeaderParams
  login: HeaderParams
  register: HeaderParams
  /** The checkout: delivery, payment and the button that places the order. */
  paymentForm: HeaderParams
  /** The checkout with the shopper's addresses open over it. */
  addressForm: HeaderParams
  /** The checkout with the shopper's credit cards open over it. */
  creditCardForm: HeaderParams
  confirmation: HeaderParams & OrderScreens['confirmation']

  /** The list of the store's wine clubs. */
  wineClub: HeaderParams
  /** A single wine club. */
  club: HeaderParams & { club?: ClubRecord }
  wineClubCheckout: HeaderParams & { club?: ClubRecord; merchantId?: string }
  wineClubConfirmation: HeaderParams & OrderScreens['wineClubConfirmation']
  wineClubSubscriptionInfo: HeaderParams & { club?: ClubRecord; merchantId?: string }

  /** The store's address, opening hours and contacts, not its products. */
  store: HeaderParams
  orderHistory: HeaderParams
  profile: HeaderParams
  giftCard: HeaderParams
  /** Here the shopper invites friends to the store. */
  share: HeaderParams
  /** The store's notifications, not the chat. */
  messages: HeaderParams
  /** The list of events. Its filter is in the URL. */
  events: HeaderParams & { event_type?: string; filter_params?: object }
  singleEvent: HeaderParams & { event_id: string }
  favorites: HeaderParams
  settings: HeaderParams
  about: HeaderParams
  recipes: HeaderParams
  singleRecipe: HeaderParams & {
    recipe?: RecipeRecord
  }
  chat: HeaderParams
  termsAndConditions: HeaderParams
  privacyPolicy: HeaderParams

  /** Draws the screens below, in which the shopper chooses one of the app's stores. */
  multistore: object
  /** Welcomes the shopper, and asks whether they are looking for a product or for a store. */
  'multistore.main': object
  /** Asks where the shopper is. */
  'multistore.location': object
  /** Asks whether the shopper wants a pick-up, a delivery or shipping. */
  'multistore.offerType': object
  'multistore.merchantList': object
  'multistore.productSearch': object
}

/** Opens the app's screens, and knows which one is shown: `appRouter().go('core.views')`. */
export const appRouter = lazyService<Router<PhoneScreens>>(() => {
  throw new Error('The app has not started yet.')
})
