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
import type { CustomerData } from './remote-functions'

/**
 * All calls between a widget's page and the merchant's page around it, by the widget's name. Either page can
 * make a call. Its full name begins with the widget's name: `Cart_goToCheckout`.
 */
export interface WidgetCalls {
  Cart: CartCalls
  CustomerProfile: CustomerProfileCalls
  StoreFront: StoreFrontCalls
  /** Lists and sliders of products and banners that a store has arranged. */
  Containers: ContainersCalls
  Checkout: CheckoutCalls
  /** Gifts that a company sends to many people. */
  CorporateOrders: CommonWidgetCalls
  ProductCard: ProductCardCalls
  /** A single product, which the shopper buys from the store that serves their address. */
  ProductOffers: CommonWidgetCalls
  /** A map on which the shopper chooses a store. */
  StorePicker: CommonWidgetCalls
  /** A map of the stores that sell certain products. */
  StoreLocator: StoreLocatorCalls
  StoreInfo: StoreInfoCalls
  /** Shows which of the site's stores the shopper has chosen. */
  MultiStorePickerCurrentStore: CurrentStoreCalls
  /** Lists the site's stores, so that the shopper can choose a store. */
  MultiStorePickerListStores: ListStoresCalls
  OrderHistory: OrderHistoryCalls
  AgeVerification: AgeVerificationCalls
  CookieWarning: CookieWarningCalls
  Events: EventsCalls
  WineClub: WineClubCalls
  /** A single wine club, shown in the merchant's page without a frame. */
  WineClubPlanInline: WineClubPlanCalls
  GiftCards: GiftCardsCalls
  Notifications: NotificationsCalls
  Chat: ChatCalls
  /** The phone app, which has the screens of most widgets. */
  App: CommonWidgetCalls
}

export type WidgetName = keyof WidgetCalls

/** The calls of all widgets by their full names, like `Cart_goToCheckout`. */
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
interface CommonWidgetCalls {
  /** Tells the merchant's page that the widget's page, the "inner" page, can receive calls. */
  innerReady(): void
  setColorScheme(colors: ColorSchemeMap): void
  setInitializationParams(params: InitializationParams): void
  /** Tells the merchant's page that the widget shows another screen. */
  widgetLocationChanged(location: WidgetLocationData): void
  /** Tells the merchant's page the height of the widget's content, so that the frame can grow with it. */
  innerHeightChanged(pixels: number): void
  /** Runs an action, like opening a product. */
  performAction(request: ActionRequest): unknown
  /** Asks the merchant's page to open the panel in which this widget is ("us"). */
  openUs(): void
  /** Asks the merchant's page to close the panel in which this widget is ("us"). */
  closeUs(): void
  /** Tells the widget that its panel was opened. */
  opened(): void
  /** Tells the widget that its panel was closed. */
  closed(): void
  customerChanged(customer: CustomerData | null): void
  /** Tells a widget that it is on a phone. Older merchants' pages do this, but widgets ignore it. */
  isMobile(mobile: boolean): void
}

export interface ActionRequest {
  action: string
  params?: unknown
  /**
   * Whether the action comes from a link. Anybody can write a link, so such an action must only show something.
   */
  isLinked?: boolean
  /** Whether a custom element in the widget's own window asks for the action. */
  isFromElement?: boolean
}

/** The widget's current screen, which the merchant's page keeps in its own URL. */
export interface WidgetLocationData {
  /** The URL of the widget's page, with the fields of the browser's own `location`. */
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
  /** The screen's name, like "widget.search". */
  stateName: string
  /** If this screen replaces another one in the browser's history: the URL's hash for that other screen. */
  replacedHash?: string
}

/** Changes to the shopper's account. The cart's page asks for them, and the account's page makes them. */
interface AccountChangeCalls {
  /** `params` are other fields of the request to the backend, like `default`. */
  addDeliveryAddress(address: { address: AddressRecord; params?: object }): void
  addBillingAddress(address: { address: AddressRecord; params?: object }): void
  /** `address` is the old address. `isDefault` has the changed fields, despite its name. */
  editDeliveryAddress(address: { address: AddressRecord; isDefault?: unknown }): void
  editBillingAddress(address: { address: AddressRecord; isDefault?: unknown }): void
  removeDeliveryAddress(address: { address: AddressRecord }): void
  removeBillingAddress(address: { address: AddressRecord }): void
  /** Never log or store this card data. */
  addCreditCard(card: { braintreeData: unknown }): void
  removeCreditCard(card: { card: object }): void
  setDefaultCreditCard(card: { card: object }): void
}

interface CartCalls extends CommonWidgetCalls, AccountChangeCalls {
  getCartContent(): CartContent
  isEmpty(): boolean | undefined
  clearCart(): void
  useCoupon(name: string): void
  /** Loads the cart that the backend has stored for the shopper. */
  loadFromRemote(store: { merchantId: string }): void
  /** Empties the cart, and makes it the cart of another store. */
  setMerchant(merchantId: string): void
  /** Puts the old content back into the cart. The cart's page needs this when its frame has loaded again. */
  restore(content: CartContent): void
  /** Tells the merchant's page that the cart now belongs to another store. */
  merchantSet(merchantId: string): void
  /** Asks the cart to add a product. The cart's page makes the same call to report an added product. */
  addToCart(added: AddToCartRequest | ProductRecord): CartContent
  /** Tells the merchant's page that the cart has refused a product. */
  addToCart_Error(refusal: CartRefusal): void
  removeFromCart(product: ProductRecord): CartContent
  goToCheckout(): void
  /** Tells the merchant's page that the cart is shown, so that the page can open the cart's panel. */
  wentToCheckout(): void
  /** Tells the merchant's page that the shopper has gone on to the payment. */
  goToPayment(): void
  goBack(): void
  /**
   * Tells the cart from which part of the merchant's page the next orders come: "app://storefront.12" is the
   * store front of store 12.
   */
  sourceURL(origin: string): void
  transactionSuccess(order: TransactionSuccessData): void
  subscriptionSuccess(subscription: SubscriptionSuccessData): void
  /** Shows the checkout for joining a wine club. */
  wineClubCheckout(club: ClubRequestData): void
  /** Shows a member's subscription to a wine club. */
  wineClubSubscriptionInfo(club: ClubRequestData): void

  /** Asks the cart to let the shopper sign in. The cart passes `stayOpen` on with `customerLogin`. */
  goToLogin(stayOpen?: boolean): void
  /** Asks the merchant's page to open the panel in which the shopper signs in. */
  customerLogin(stayOpen?: boolean): void
  /** Asks the merchant's page to sign the shopper out. `stayOpen` has no effect. */
  customerLogout(stayOpen?: boolean): void
  /** Tells the cart that the shopper has signed out. */
  customerLoggedOut(): void
  /** Asks the merchant's page to save the shopper's new phone number. */
  customerPhoneChange(phone: { number: string }): void
  /** Reports a changed address. Merchants' pages make this call, but the cart ignores it. */
  editAddress(address: AddressRecord): void
}

interface CustomerProfileCalls extends CommonWidgetCalls, AccountChangeCalls {
  setMerchant(store: MerchantRecord | string): void
  /** Sets the text above the sign-in. */
  setSignupMessage(text: string): void
  /** Loads the customer to whom the login cookies belong. */
  loadFromCookie(merchantId?: string): CustomerData | undefined
  /** Asks for the signed-in shopper. The answer comes as a call of `customerChanged`. */
  getCustomer(): void
  /** Asks the account's page to let the shopper sign in. `from` is the panel that needs this, like "cart". */
  customerLogin(login: { stayOpen?: boolean; from?: string } | boolean): void
  customerLogout(stayOpen?: boolean): unknown
  customerLoggedIn(customer: CustomerData): unknown
  customerLoggedOut(): unknown
  /** Saves the shopper's new phone number. */
  phoneChange(phone: string | { number: string }): void
  /** Asks the merchant's page to open the panel in which the shopper signs in. */
  initiateLogin(): void
  goBack(): void
}

interface StoreFrontCalls extends CommonWidgetCalls {
  openProduct(productId: string): void
  openEvent(event: EventAtStore): void
  /** After a tap on a product's property, like its region, shows all products of the same region. */
  propertyClick(property: PropertyQuery): void
  /** Despite its name, this turns a search into the parts of a URL that shows the found products. */
  parseQuery(query: SearchParams): { query_params?: string; query?: string; nav_path?: string }
  /** Shows the store's news, if there are any. */
  checkNotifications(): void
  checkAvailabilityInOtherLocations(product: { product: ProductRecord }): void
}

interface ContainersCalls extends CommonWidgetCalls {
  openProduct(product: { merchant_id: string; product_id: string }): void
  /** Lists the products that a search finds. The parameter `section_text` is a text above the list. */
  openProducts(params: Record<string, unknown>): void
  /** Lists the products that a text search finds. */
  openProductSearch(params: { text?: string; title?: string }): void
  /** Lists the products that `query_params` finds. */
  openProductsQuery(params: { title?: string; query_params?: SearchParams }): void
  /** Opens a page with products and banners that the store has arranged. */
  openCategory(params: Record<string, unknown>): void
  /** Lists the products of one kind, like "beer". */
  openBasicCategory(params: { basic_category?: unknown }): void
  openEvent(event: EventAtStore): void
  useCoupon(name: string): void
}

interface CheckoutCalls extends CommonWidgetCalls {
  goToLogin(given?: unknown): void
}

interface ProductCardCalls extends CommonWidgetCalls {
  propertyClick(property: PropertyQuery): void
  /** Shows the card's back button. */
  enableGoBack(): void
  goBack(): void
}

interface StoreLocatorCalls extends CommonWidgetCalls {
  setDisplayMode(mode: 'inline' | 'modal'): void
  setQueryParams(query: SearchParams): void
}

interface StoreInfoCalls extends CommonWidgetCalls {
  /** Chooses the layout for wide or for narrow windows. Without this call, the frame's width decides. */
  setDesktop(desktop: boolean): void
  mapClicked(address: string): void
  phoneClicked(phoneNumber: string): void
  emailClicked(email: string): void
}

interface CurrentStoreCalls extends CommonWidgetCalls {
  /** Tells the merchant's page that the shopper wants to choose another store. */
  changeStore(): void
}

interface ListStoresCalls extends CommonWidgetCalls {
  /** Tells the merchant's page which stores the list has loaded. */
  loadedStores(stores: MerchantRecord[]): void
  /** Tells the merchant's page which store the shopper has chosen from `merchants`. */
  setCurrentStore(choice: { merchant: MerchantRecord; merchants: MerchantRecord[] }): void
}

interface OrderHistoryCalls extends CommonWidgetCalls {
  openProduct(product: ProductRecord): void
  /** Tells the merchant's page that a shopper without orders wants to see the store's products. */
  openViews(): void
  goToLogin(): void
}

/** The calls of widgets that cover the merchant's page with a question, like the age check. */
interface VisitorQuestionCalls extends CommonWidgetCalls {
  /** Tells the merchant's page that the question is drawn. Until then the widget is invisible. */
  questionDrawn(): void
}

interface AgeVerificationCalls extends VisitorQuestionCalls {
  onLegalAge(): void
  onUnderAge(): void
}

interface CookieWarningCalls extends VisitorQuestionCalls {
  onCookiesApproved(): void
}

interface EventsCalls extends CommonWidgetCalls {
  goToCheckout(event: { event: EventRecord }): void
  openProduct(product: ProductRecord): void
  /** With `true`, the merchant's page sells the tickets, and our widget shows no checkout for them. */
  canUseExternalCheckout(allowed: boolean): void
  /** Asks the widget to answer as soon as it shows this event. */
  turnedTo(eventId: string): void
}

interface WineClubPlanCalls extends CommonWidgetCalls {
  /** Asks the merchant's page to show the shopper's subscription to this club. */
  showDetails(club: ClubRequestData): void
  goToCheckout(club: ClubRequestData): void
}

interface WineClubCalls extends WineClubPlanCalls {
  goToClub(club: ClubRequestData): void
  goToLogin(): void
}

interface GiftCardsCalls extends CommonWidgetCalls {
  goToCheckout(order: { merchantId: string; giftCard: GiftCardRecord }): void
  /** With `true`, the merchant's page sells the gift cards, and our widget shows no checkout for them. */
  canUseExternalCheckout(allowed: boolean): void
}

interface NotificationsCalls extends CommonWidgetCalls {
  /** Sets the store whose name is shown at the top. */
  setMerchant(store: MerchantRecord | string): void
}

interface ChatCalls extends CommonWidgetCalls {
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

/** A property of a product, like its region, with searches for other products that have the same property. */
export interface PropertyQuery {
  /** The property's name, like "region". */
  prop: string
  /** All values of the property as one text. */
  val: string
  valArray: string[]
  /** A search for each value of the property. */
  queryParams: SearchParams[]
  /** A single search for all values of the property. */
  queryParamsBase: SearchParams
}
