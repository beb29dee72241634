import type { AddressRecord } from '../client/records/address'
import type { ClubRecord } from '../client/records/club'
import type { EventRecord } from '../client/records/event'
import type { GiftCardRecord } from '../client/records/gift-card'
import type { MerchantRecord } from '../client/records/merchant'
import type { ProductRecord } from '../client/records/product'
import type { SearchParams } from '../client/records/search'
import type {
  AddToCartRequest,
  CartContent,
  CartRefusal,
  SubscriptionSuccessData,
  TransactionSuccessData,
} from './cart-calls'
import type { ColorSchemeMap } from './colors/default-colors'
import type { InitializationParams } from './initialization-params'
import type { RemoteCustomer } from './remote-functions'

/**
 * The calls between each widget and the merchant's page around it, in both directions. A call's full
 * name has the widget's name in front: `Cart_goToCheckout`.
 */
export interface WidgetCalls {
  Cart: CartCalls
  CustomerProfile: CustomerProfileCalls
  StoreFront: StoreFrontCalls
  /** Lists, sliders and tiles of products and banners, as a store has arranged them. */
  Containers: ContainersCalls
  Checkout: CheckoutCalls
  /** Gifts that a company sends to many people. */
  CorporateOrders: AnyWidgetCalls
  ProductCard: ProductCardCalls
  /** A single product, from the store that serves the shopper's address. */
  ProductOffers: AnyWidgetCalls
  StorePicker: AnyWidgetCalls
  /** A map of the stores that sell certain products. */
  StoreLocator: StoreLocatorCalls
  StoreInfo: StoreInfoCalls
  /** On a site with several stores: the store that the shopper has chosen. */
  MultiStorePickerCurrentStore: CurrentStoreCalls
  /** On a site with several stores: the list from which the shopper chooses a store. */
  MultiStorePickerListStores: ListStoresCalls
  OrderHistory: OrderHistoryCalls
  AgeVerification: AgeVerificationCalls
  CookieWarning: CookieWarningCalls
  Events: EventsCalls
  WineClub: WineClubCalls
  /** The wine club that the page's address names, as a part of the merchant's page. */
  WineClubPlanInline: WineClubPlanCalls
  GiftCards: GiftCardsCalls
  Notifications: NotificationsCalls
  Chat: ChatCalls
  /** The phone app, which has the screens of all widgets. */
  App: AnyWidgetCalls
}

export type WidgetName = keyof WidgetCalls

/** The calls of `WidgetCalls` by their full names, with the widget's name in front: `Cart_goToCheckout`. */
export type PrefixedWidgetCalls = UnionToIntersection<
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

/** The calls that all widgets have. */
interface AnyWidgetCalls {
  /** The widget's page, the "inner" page, has started, and can receive calls. */
  innerReady(): void
  setColorScheme(colors: ColorSchemeMap): void
  setInitializationParams(params: InitializationParams): void
  /** The widget's page shows another screen. */
  widgetLocationChanged(location: WidgetLocationData): void
  /** The height of the widget's content, to which the merchant's page can fit the frame. */
  innerHeightChanged(pixels: number): void
  /** Runs an action and returns its result. An action from a link (`isLinked`) must only show something. */
  performAction(request: { action: string; params?: unknown; isLinked?: boolean }): unknown
  /** The widget's page asks the merchant's page to open the panel around the widget. */
  openUs(): void
  /** The widget's page asks the merchant's page to close that panel. */
  closeUs(): void
  /** The merchant's page has opened or closed the widget's panel. */
  opened(): void
  closed(): void
  customerChanged(customer: RemoteCustomer | null): void
  /** Older merchants' pages tell their widgets whether the page is on a phone. The widgets ignore this. */
  isMobile(mobile: boolean): void
}

/** The widget's current screen, which the merchant's page keeps in its own address. */
export interface WidgetLocationData {
  /** The address of the widget's page, with the fields of the browser's own `location`. */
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
  /** The screen's parameters. */
  state: Record<string, unknown>
  /** The screen's name: "widget.search". */
  stateName: string
  /**
   * Undefined if the shopper has gone on to this screen in the widget: then the browser's history gets a new
   * entry. If this screen has replaced another, this is the other screen's hash. If a link or the back button
   * led to this screen, this is its own hash.
   */
  replacedHash?: string
}

/**
 * Changes to the shopper's account. The cart's page asks for a change, and the page of the customer profile
 * makes it.
 */
interface CustomerChanges {
  /** `params` are further fields of the request, like `default`. */
  addDeliveryAddress(address: { address: AddressRecord; params?: object }): void
  addBillingAddress(address: { address: AddressRecord; params?: object }): void
  /** For historical reasons `isDefault` holds the edited fields. */
  editDeliveryAddress(address: { address: AddressRecord; isDefault?: unknown }): void
  editBillingAddress(address: { address: AddressRecord; isDefault?: unknown }): void
  removeDeliveryAddress(address: { address: AddressRecord }): void
  removeBillingAddress(address: { address: AddressRecord }): void
  /** Carries card data, which must never be logged or stored. */
  addCreditCard(card: { braintreeData: unknown }): void
  removeCreditCard(card: { card: object }): void
  setDefaultCreditCard(card: { card: object }): void
}

interface CartCalls extends AnyWidgetCalls, CustomerChanges {
  getCartContent(): CartContent
  isEmpty(): boolean | undefined
  clearCart(): void
  useCoupon(name: string): void
  /** Loads the cart that the backend has stored for the signed-in shopper. */
  loadFromRemote(store: { merchantId: string }): void
  /** Empties the cart on the page, and makes it the cart of another store. */
  setMerchant(merchantId: string): void
  /**
   * Gives the cart's page the content that it had before. The merchant's page calls this when a script has
   * moved the cart's frame, because the frame then loads again.
   */
  restore(content: CartContent): void
  /** Tells the merchant's page that the cart now belongs to this store. */
  merchantSet(merchantId: string): void
  /**
   * The merchant's page asks the cart to add a product, with an `AddToCartRequest`. The cart's page makes the
   * same call when a product was added, with that product.
   */
  addToCart(added: AddToCartRequest | ProductRecord): CartContent
  /** The cart has refused a product. */
  addToCart_Error(refusal: CartRefusal): void
  removeFromCart(product: ProductRecord): CartContent
  goToCheckout(): void
  /** Tells the merchant's page that the cart shows its checkout, so that the page opens the cart's panel. */
  wentToCheckout(): void
  /** The shopper has gone on from the cart to the payment. */
  goToPayment(): void
  goBack(): void
  /**
   * Sets the name under which the next orders are counted. "app://storefront.12" stands for orders that come
   * from the store front of the store 12.
   */
  sourceURL(origin: string): void
  transactionSuccess(order: TransactionSuccessData): void
  subscriptionSuccess(subscription: SubscriptionSuccessData): void
  /** Shows the checkout for joining a wine club. */
  wineClubCheckout(club: ClubRequestData): void
  /** Shows a member's subscription to a wine club. */
  wineClubSubscriptionInfo(club: ClubRequestData): void

  /**
   * The merchant's page asks the cart to let the shopper sign in. With `stayOpen`, the account's panel stays
   * open after that.
   */
  goToLogin(stayOpen?: boolean): void
  /** The cart asks the merchant's page to open the account's panel with the sign-in. */
  customerLogin(stayOpen?: boolean): void
  /** The shopper wants to sign out. `stayOpen` has no effect. */
  customerLogout(stayOpen?: boolean): void
  /** The shopper has signed out. */
  customerLoggedOut(): void
  /** The shopper wants to save a new phone number. */
  customerPhoneChange(phone: { number: string }): void
  /** Merchants' pages report a changed address with this call. The cart ignores it. */
  editAddress(address: AddressRecord): void
}

interface CustomerProfileCalls extends AnyWidgetCalls, CustomerChanges {
  setMerchant(store: MerchantRecord | string): void
  /** Sets the text above the sign-in. */
  setSignupMessage(text: string): void
  /** Loads the customer to whom the login cookies belong. */
  loadFromCookie(merchantId?: string): RemoteCustomer | undefined
  /** The answer comes as a call of `customerChanged`. */
  getCustomer(): void
  /** Prepares the account's page for a sign-in. `from` names the panel that needs it, like "cart". */
  customerLogin(login: { stayOpen?: boolean; from?: string } | boolean): void
  /** Signs the shopper out. */
  customerLogout(stayOpen?: boolean): unknown
  customerLoggedIn(customer: RemoteCustomer): unknown
  customerLoggedOut(): unknown
  /** Saves the shopper's new phone number. */
  phoneChange(phone: string | { number: string }): void
  /** Asks the merchant's page to open the account's panel, because another panel needs a sign-in. */
  initiateLogin(): void
  goBack(): void
}

interface StoreFrontCalls extends AnyWidgetCalls {
  openProduct(productId: string): void
  openEvent(event: EventAtStore): void
  propertyClick(property: PropertyQuery): void
  /** Turns a product query into the text parameters of the route that shows a search. */
  parseQuery(query: SearchParams): { query_params?: string; query?: string; nav_path?: string }
  /** Shows the store's message to its shoppers, if there is a new message. */
  checkNotifications(): void
  checkAvailabilityInOtherLocations(product: { product: ProductRecord }): void
}

interface ContainersCalls extends AnyWidgetCalls {
  openProduct(product: { merchant_id: string; product_id: string }): void
  /** Lists the products of a query, which can have a text above the list as `section_text`. */
  openProducts(params: Record<string, unknown>): void
  /** Lists the products that a text search finds. */
  openProductSearch(params: { text?: string; title?: string }): void
  /** Lists the products of a query. */
  openProductsQuery(params: { title?: string; query_params?: SearchParams }): void
  /** Opens products and banners that the store has arranged as one page. */
  openCategory(params: Record<string, unknown>): void
  /** Lists the products of one kind, like "beer". */
  openBasicCategory(params: { basic_category?: unknown }): void
  openEvent(event: EventAtStore): void
  useCoupon(name: string): void
}

interface CheckoutCalls extends AnyWidgetCalls {
  goToLogin(given?: unknown): void
}

interface ProductCardCalls extends AnyWidgetCalls {
  propertyClick(property: PropertyQuery): void
  /** Shows the card's back button. */
  enableGoBack(): void
  goBack(): void
}

interface StoreLocatorCalls extends AnyWidgetCalls {
  setDisplayMode(mode: 'inline' | 'modal'): void
  setQueryParams(query: SearchParams): void
}

interface StoreInfoCalls extends AnyWidgetCalls {
  /**
   * Chooses the layout for a wide window (true) or a narrow window (false). Without this call the frame's
   * width decides.
   */
  setDesktop(desktop: boolean): void
  mapClicked(address: string): void
  phoneClicked(phoneNumber: string): void
  emailClicked(email: string): void
}

interface CurrentStoreCalls extends AnyWidgetCalls {
  /** The shopper wants to choose another store. */
  changeStore(): void
}

interface ListStoresCalls extends AnyWidgetCalls {
  /** Tells the merchant's page which stores the list has loaded. */
  loadedStores(stores: MerchantRecord[]): void
  /** The shopper has chosen a store from the list `merchants`. */
  setCurrentStore(choice: { merchant: MerchantRecord; merchants: MerchantRecord[] }): void
}

interface OrderHistoryCalls extends AnyWidgetCalls {
  openProduct(product: ProductRecord): void
  /** A shopper without orders wants to see the shop's home page. */
  openViews(): void
  goToLogin(): void
}

/** The calls of widgets that cover the merchant's page with a question, like the age check. */
interface QuestionCalls extends AnyWidgetCalls {
  /** The question can be read. Until this call the merchant's page keeps the widget invisible. */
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
  /** Whether the merchant's page sells the tickets itself: then the widget only sends `goToCheckout`. */
  canUseExternalCheckout(allowed: boolean): void
  /** Answers as soon as the widget shows this event. */
  turnedTo(eventId: string): void
}

interface WineClubPlanCalls extends AnyWidgetCalls {
  /** The shopper wants to see the subscription to this club. */
  showDetails(club: ClubRequestData): void
  goToCheckout(club: ClubRequestData): void
}

interface WineClubCalls extends WineClubPlanCalls {
  goToClub(club: ClubRequestData): void
  goToLogin(): void
}

interface GiftCardsCalls extends AnyWidgetCalls {
  goToCheckout(order: { merchantId: string; giftCard: GiftCardRecord }): void
  /** Whether the merchant's page sells the cards itself: then the widget only sends `goToCheckout`. */
  canUseExternalCheckout(allowed: boolean): void
}

interface NotificationsCalls extends AnyWidgetCalls {
  /** Sets the store whose name is shown at the top. */
  setMerchant(store: MerchantRecord | string): void
}

interface ChatCalls extends AnyWidgetCalls {
  goToLogin(): void
  /** The conversation has changed, for example by a message of the store. */
  conversationChange(conversation: object): void
}

/** A wine club, and the store to which the club belongs. */
export interface ClubRequestData {
  club: ClubRecord
  merchantId: string
}

/** An event, and the store that sells its tickets. */
export interface EventAtStore {
  event_id: string
  merchant_id: string
}

/** The shopper has tapped a property of a product, like its region, and wants to see all products with it. */
export interface PropertyQuery {
  /** The property's name: "region". */
  prop: string
  /** All values as one text. */
  val: string
  valArray: string[]
  /** A query for each value. */
  queryParams: SearchParams[]
  /** A single query for all values together. */
  queryParamsBase: SearchParams
}
