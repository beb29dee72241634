import type { ClubRecord } from '../../client/records/club'
import type { ProductRecord } from '../../client/records/product'
import type { RecipeRecord } from '../../client/records/recipe'
import type { SearchParams } from '../../client/records/search'
import { service } from '../../tools/service'
import type { States } from '../../view/states'
import type { OrderStates } from '../cart-host'

/** What the header shows on a screen. The home screen has no title. */
export interface HeaderParams {
  title?: string
  /** Whether the header has a back button. */
  canGoBack?: boolean
}

/**
 * Every screen of the phone app, with its parameters. `go(name, params, { reload: true })` rebuilds the
 * screen if it is already shown.
 */
export interface PhoneStates extends OrderStates {
  /** The parent of the shop's screens. Shown alone only while the app starts. */
  core: object
  'core.views': HeaderParams
  'core.container': HeaderParams & { containerId?: string; queryParams?: SearchParams }
  'core.products': HeaderParams & {
    queryParams?: SearchParams
    /** HTML above the list. */
    sectionText?: string
  }
  'core.barcodeNotInStock': HeaderParams & {
    product?: ProductRecord
    otherProducts?: ProductRecord[]
  }
  'core.product': HeaderParams & { product?: ProductRecord }

  checkout: HeaderParams
  login: HeaderParams
  register: HeaderParams
  paymentForm: HeaderParams
  addressForm: HeaderParams
  creditCardForm: HeaderParams
  confirmation: HeaderParams & OrderStates['confirmation']

  wineClub: HeaderParams
  club: HeaderParams & { club?: ClubRecord }
  wineClubCheckout: HeaderParams & { club?: ClubRecord; merchantId?: string }
  wineClubConfirmation: HeaderParams & OrderStates['wineClubConfirmation']
  wineClubSubscriptionInfo: HeaderParams & { club?: ClubRecord; merchantId?: string }

  store: HeaderParams
  orderHistory: HeaderParams
  profile: HeaderParams
  giftCard: HeaderParams
  share: HeaderParams
  messages: HeaderParams
  /** The list of events reads its filter from the address, and keeps the address up to date. */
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

  multistore: object
  'multistore.main': object
  'multistore.location': object
  'multistore.offerType': object
  'multistore.merchantList': object
  'multistore.productSearch': object
}

/** The app's navigation: `phoneStates().go('core.views')`. */
export const phoneStates = service<States<PhoneStates>>(() => {
  throw new Error('The app has not started yet.')
})
