import type { ClubRecord } from '../../client/records/club'
import type { ProductRecord } from '../../client/records/product'
import type { RecipeRecord } from '../../client/records/recipe'
import type { SearchParams } from '../../client/records/search'
import { service } from '../../tools/service'
import type { States } from '../../view/states'
import type { OrderStates } from '../surroundings'

/** What the header says of a screen. The home screen has no title. */
export interface InHeader {
  title?: string
  /** Whether the header leads back from here. */
  canGoBack?: boolean
}

/**
 * Every screen of the phone app, and what it is given. `go(name, params, { reload: true })` builds
 * one anew that is shown already.
 */
export interface PhoneStates extends OrderStates {
  /** Around all that a shopper browses; shown by itself only while the app starts. */
  core: object
  'core.views': InHeader
  'core.container': InHeader & { containerId?: string; queryParams?: SearchParams }
  'core.products': InHeader & {
    queryParams?: SearchParams
    /** Markup above the list. */
    sectionText?: string
  }
  'core.barcodeNotInStock': InHeader & { product?: ProductRecord; otherProducts?: ProductRecord[] }
  'core.product': InHeader & { product?: ProductRecord }

  checkout: InHeader
  login: InHeader
  register: InHeader
  paymentForm: InHeader
  addressForm: InHeader
  creditCardForm: InHeader
  confirmation: InHeader & OrderStates['confirmation']

  wineClub: InHeader
  club: InHeader & { club?: ClubRecord }
  wineClubCheckout: InHeader & { club?: ClubRecord; merchantId?: string }
  wineClubConfirmation: InHeader & OrderStates['wineClubConfirmation']
  wineClubSubscriptionInfo: InHeader & { club?: ClubRecord; merchantId?: string }

  store: InHeader
  orderHistory: InHeader
  profile: InHeader
  giftCard: InHeader
  share: InHeader
  messages: InHeader
  /** The list itself reads its filter in the address, and tells what becomes of it. */
  events: InHeader & { event_type?: string; filter_params?: object }
  singleEvent: InHeader & { event_id: string }
  favorites: InHeader
  settings: InHeader
  about: InHeader
  recipes: InHeader
  singleRecipe: InHeader & {
    recipe?: RecipeRecord
  }
  chat: InHeader
  termsAndConditions: InHeader
  privacyPolicy: InHeader

  multistore: object
  'multistore.main': object
  'multistore.location': object
  'multistore.offerType': object
  'multistore.merchantList': object
  'multistore.productSearch': object
}

/** For whoever leads to a screen: `phoneStates().go('core.views')`. */
export const phoneStates = service<States<PhoneStates>>(() => {
  throw new Error('The app has not started yet.')
})
