import type { AddressRecord } from '../client/records/address'
import type { ClubRecord } from '../client/records/club'
import type { EventRecord } from '../client/records/event'
import type { GiftCardRecord } from '../client/records/gift-card'
import type { MerchantRecord } from '../client/records/merchant'
import type { ProductRecord } from '../client/records/product'
import type { SearchParams } from '../client/records/search'
import type {
  CartContent,
  CartRefusal,
  CartRequest,
  SubscriptionSuccessData,
  TransactionSuccessData,
} from './cart-calls'
import type { ColorSchemeMap } from './colors/default-colors'
import type { InitializationParams } from './initialization-params'
import type { RemoteCustomer } from './remote-functions'

/**
 * What each widget says to the merchant's page around it, and what that page asks of it. The calls
 * are named by the widget, "_" and the operation: `Cart_goToCheckout`.
 */
export interface WidgetCalls {
  Cart: CartCalls
  CustomerProfile: CustomerProfileCalls
  StoreFront: StoreFrontCalls
  Containers: ContainersCalls
  Checkout: CheckoutCalls
  CorporateOrders: AnyWidgetCalls
  ProductCard: ProductCardCalls
  ProductOffers: AnyWidgetCalls
  StorePicker: AnyWidgetCalls
  StoreLocator: StoreLocatorCalls
  StoreInfo: StoreInfoCalls
  MultiStorePickerCurrentStore: CurrentStoreCalls
  MultiStorePickerListStores: ListStoresCalls
  OrderHistory: OrderHistoryCalls
  AgeVerification: AgeVerificationCalls
  CookieWarning: CookieWarningCalls
  Events: EventsCalls
  WineClub: WineClubCalls
  WineClubPlanInline: WineClubPlanCalls
  GiftCards: GiftCardsCalls
  Notifications: NotificationsCalls
  Chat: ChatCalls
  /** The phone app, which is all widgets at once. */
  App: AnyWidgetCalls
}

export type WidgetName = keyof WidgetCalls

/** `Cart_goToCheckout` and its like, each with the type of its operation. */
export type WidgetFunctions = UnionToIntersection<
  { [Name in WidgetName]: Prefixed<Name, WidgetCalls[Name]> }[WidgetName]
>

type Prefixed<Name extends string, Calls> = {
  [Operation in keyof Calls & string as `${Name}_${Operation}`]: Calls[Operation]
}
type UnionToIntersection<U> = (U extends unknown ? (all: U) => void : never) extends (
  all: infer I,
) => void
  ? I
  : never

/** The handshake, the panel around the widget, and actions that another window has to run. */
interface AnyWidgetCalls {
  innerReady(): void
  setColorScheme(colors: ColorSchemeMap): void
  setInitializationParams(params: InitializationParams): void
  widgetLocationChanged(location: WidgetLocationData): void
  innerHeightChanged(pixels: number): void
  /** Answers what the action gives, for a step after it. From a link it only shows something. */
  performAction(request: { action: string; params?: unknown; isLinked?: boolean }): unknown
  openUs(): void
  closeUs(): void
  opened(): void
  closed(): void
  customerChanged(customer: RemoteCustomer | null): void
  isMobile(mobile: boolean): void
}

/** Where the inner page is, so that the outer one can keep it in its address. */
export interface WidgetLocationData {
  locationObj: {
    href: string
    origin: string
    protocol: string
    host: string
    hostname: string
    port: string
    pathname: string
    search: string
    hash: string
  }
  state: Record<string, unknown>
  stateName: string
  /**
   * The hash in whose place this one stands: nobody wants to go back to that. It is the same one
   * where the page was sent there by its address, and none after a new step of the shopper's.
   */
  replacedHash?: string
}

/** Changes of the shopper, told by the cart page and made by the customer profile. */
interface CustomerChanges {
  /** `params` go beside the address, such as `default`. */
  addDeliveryAddress(address: { address: AddressRecord; params?: object }): void
  addBillingAddress(address: { address: AddressRecord; params?: object }): void
  /** For historical reasons `isDefault` holds the edited fields. */
  editDeliveryAddress(address: { address: AddressRecord; isDefault?: unknown }): void
  editBillingAddress(address: { address: AddressRecord; isDefault?: unknown }): void
  removeDeliveryAddress(address: { address: AddressRecord }): void
  removeBillingAddress(address: { address: AddressRecord }): void
  /** Card numbers: nobody logs or keeps them on the way. */
  addCreditCard(card: { braintreeData: unknown }): void
  removeCreditCard(card: { card: object }): void
  setDefaultCreditCard(card: { card: object }): void
}

interface CartCalls extends AnyWidgetCalls, CustomerChanges {
  getCartContent(): CartContent
  isEmpty(): boolean | undefined
  clearCart(): void
  useCoupon(name: string): void
  loadFromRemote(store: { merchantId: string }): void
  setMerchant(merchantId: string): void
  /** For a page that starts anew in a frame that was moved: the cart as it was there. */
  restore(content: CartContent): void
  merchantSet(merchantId: string): void
  /** Into the cart page a request; out of it the product that was added. */
  addToCart(added: CartRequest | ProductRecord): CartContent
  addToCart_Error(refusal: CartRefusal): void
  removeFromCart(product: ProductRecord): CartContent
  goToCheckout(): void
  wentToCheckout(): void
  goToPayment(): void
  goBack(): void
  /** The origin that orders are counted for. */
  sourceURL(origin: string): void
  transactionSuccess(order: TransactionSuccessData): void
  subscriptionSuccess(subscription: SubscriptionSuccessData): void
  wineClubCheckout(club: ClubRequestData): void
  wineClubSubscriptionInfo(club: ClubRequestData): void

  goToLogin(stayOpen?: boolean): void
  customerLogin(stayOpen?: boolean): void
  customerLogout(stayOpen?: boolean): void
  customerLoggedOut(): void
  customerPhoneChange(phone: { number: string }): void
  editAddress(address: AddressRecord): void
}

interface CustomerProfileCalls extends AnyWidgetCalls, CustomerChanges {
  setMerchant(store: MerchantRecord | string): void
  setSignupMessage(text: string): void
  /** The customer whom the login cookies name. */
  loadFromCookie(merchantId?: string): RemoteCustomer | undefined
  /** Answers through `customerChanged`. */
  getCustomer(): void
  customerLogin(login: { stayOpen?: boolean; from?: string } | boolean): void
  customerLogout(stayOpen?: boolean): unknown
  customerLoggedIn(customer: RemoteCustomer): unknown
  customerLoggedOut(): unknown
  phoneChange(phone: string | { number: string }): void
  initiateLogin(): void
  goBack(): void
}

interface StoreFrontCalls extends AnyWidgetCalls {
  openProduct(productId: string): void
  openEvent(event: EventAtStore): void
  propertyClick(property: PropertyQuery): void
  /** The search route's parameters for a product query. */
  parseQuery(query: SearchParams): { query_params?: string; query?: string; nav_path?: string }
  checkNotifications(): void
  checkAvailabilityInOtherLocations(product: { product: ProductRecord }): void
}

interface ContainersCalls extends AnyWidgetCalls {
  openProduct(product: { merchant_id: string; product_id: string }): void
  openProducts(params: Record<string, unknown>): void
  openProductSearch(params: { text?: string; title?: string }): void
  openProductsQuery(params: { title?: string; query_params?: SearchParams }): void
  openCategory(params: Record<string, unknown>): void
  openBasicCategory(params: { basic_category?: unknown }): void
  openEvent(event: EventAtStore): void
  useCoupon(name: string): void
}

interface CheckoutCalls extends AnyWidgetCalls {
  goToLogin(given?: unknown): void
}

interface ProductCardCalls extends AnyWidgetCalls {
  propertyClick(property: PropertyQuery): void
  enableGoBack(): void
  goBack(): void
}

interface StoreLocatorCalls extends AnyWidgetCalls {
  setDisplayMode(mode: 'inline' | 'modal'): void
  setQueryParams(query: SearchParams): void
}

interface StoreInfoCalls extends AnyWidgetCalls {
  setDesktop(desktop: boolean): void
  mapClicked(address: string): void
  phoneClicked(phoneNumber: string): void
  emailClicked(email: string): void
}

interface CurrentStoreCalls extends AnyWidgetCalls {
  changeStore(): void
}

interface ListStoresCalls extends AnyWidgetCalls {
  loadedStores(stores: MerchantRecord[]): void
  setCurrentStore(choice: { merchant: MerchantRecord; merchants: MerchantRecord[] }): void
}

interface OrderHistoryCalls extends AnyWidgetCalls {
  openProduct(product: ProductRecord): void
  openViews(): void
  goToLogin(): void
}

/** Pages that lie over the merchant's: nothing of them is seen before their question can be read. */
interface QuestionCalls extends AnyWidgetCalls {
  questionDrawn(): void
}

interface AgeVerificationCalls extends QuestionCalls {
  onLegalAge(): void
  onUnderAge(): void
}

interface CookieWarningCalls extends QuestionCalls {
  onCookiesApproved(): void
}

interface EventsCalls extends AnyWidgetCalls {
  goToCheckout(event: { event: EventRecord }): void
  openProduct(product: ProductRecord): void
  canUseExternalCheckout(allowed: boolean): void
  /** Answers once the page has turned to that event. */
  turnedTo(eventId: string): void
}

interface WineClubPlanCalls extends AnyWidgetCalls {
  showDetails(club: ClubRequestData): void
  goToCheckout(club: ClubRequestData): void
}

interface WineClubCalls extends WineClubPlanCalls {
  goToClub(club: ClubRequestData): void
  goToLogin(): void
}

interface GiftCardsCalls extends AnyWidgetCalls {
  goToCheckout(order: { merchantId: string; giftCard: GiftCardRecord }): void
  canUseExternalCheckout(allowed: boolean): void
}

interface NotificationsCalls extends AnyWidgetCalls {
  /** Whose name stands at the top. */
  setMerchant(store: MerchantRecord | string): void
}

interface ChatCalls extends AnyWidgetCalls {
  goToLogin(): void
  conversationChange(conversation: object): void
}

export interface ClubRequestData {
  club: ClubRecord
  merchantId: string
}

export interface EventAtStore {
  event_id: string
  merchant_id: string
}

/** A value of a product's property that the shopper wants to see more of. */
export interface PropertyQuery {
  prop: string
  val: string
  valArray: string[]
  /** A query for each value. */
  queryParams: SearchParams[]
  /** One query for all of them. */
  queryParamsBase: SearchParams
}
