/*
 * Builds the list that ties each custom element's name to the view that draws it, with the inputs
 * it takes, their default values and the events it sends. Views imported at the top belong to this
 * module's own script, while the ones wrapped in `lazyView` are fetched through `import()`. Both
 * kinds go into `checkedElementSpec` in the same way, so an entry doesn't show which kind it has.
 * `PRODUCT_TILE_ELEMENT` is the exception: it arrives as a finished entry from its own module.
 */
import type { ProductOptionRecord } from '../../client/records/product'
import { lazyView } from '../../pieces/lazy-view'
import { checkedElementSpec } from '../define-element'
import { OptionPrice } from './option-price'
import { PopupElement } from './popup-element'
import { AddOnSelects, ProductAddOns } from './product-add-ons'
import { ProductBadgeButtons, ProductBadges } from './product-badges'
import { ProductCartActions } from './product-cart-actions'
import { ProductOptionLabel } from './product-option-label'
import { ProductOptionsContainer } from './product-options-container'
import { ProductQuantity } from './product-quantity'
import { PRODUCT_TILE_ELEMENT } from './product-tile'

// The scripts of the following views load only on pages that show them, because few pages do.
const loadReviews = () => import('./reviews')
/**
 * Both review sections come from one module. `import()` evaluates a module once and then hands out
 * the same one, so a page with both sections doesn't load it twice. Each loader picks its own
 * export, because `import()` resolves to the whole module. A static import of `./reviews` here
 * would put its code back into the main script.
 */
const CustomerReviewsSection = lazyView(async () => (await loadReviews()).CustomerReviewsSection)
const CriticReviewsSection = lazyView(async () => (await loadReviews()).CriticReviewsSection)
/**
 * One load covers a whole tree of containers: `Container` renders its inner containers directly as
 * components, not as further `pm-elements.container` elements. Its slides, swipe rows and other
 * helpers are static imports of that module, so they come along with it.
 */
const Container = lazyView(async () => (await import('./containers/container')).Container)
/**
 * The module also imports the side panel for its side effects, so loading the form brings in the
 * panel that its sign-in button opens. The view accepts a missing `formId` and draws nothing until
 * there is one.
 */
const MerchantDefinedForm = lazyView(
  async () => (await import('./merchant-form')).MerchantDefinedForm,
)
const BackInStockFormWithAddress = lazyView(
  async () => (await import('./back-in-stock-form-with-address')).BackInStockFormWithAddress,
)
const BestStoreOffer = lazyView(async () => (await import('./best-store-offer')).BestStoreOffer)
const PhoneProductsFilter = lazyView(
  async () => (await import('./phone-products-filter')).PhoneProductsFilter,
)
/**
 * This view lives in `pieces`, outside the catalogue's folder, but loads like the others. The path
 * stays a literal string in each `import()`, because bundlers need that to split the module into a
 * script of its own.
 */
const DateTimeForm = lazyView(
  async () => (await import('../../pieces/date-time-form')).DateTimeForm,
)

/** Merchants' scripts read fields of an element's option, so without an option it is an empty record. */
const NO_OPTION = {} as ProductOptionRecord

/**
 * Elements for a store's products, forms and pop-ups. Merchants' pages and installed apps use these names,
 * inputs and events: never change them.
 */
export const CATALOGUE_ELEMENTS = [
  checkedElementSpec({ name: 'pm-elements.form', view: MerchantDefinedForm, inputs: ['formId'] }),
  PRODUCT_TILE_ELEMENT,
  checkedElementSpec({
    name: 'pm-elements.product-badges',
    view: ProductBadges,
    inputs: ['product'],
  }),
  checkedElementSpec({
    name: 'pm-elements.product-badge-icons',
    view: ProductBadgeButtons,
    inputs: ['product', 'isHorizontalView'],
    defaults: { isHorizontalView: false },
  }),
  checkedElementSpec({
    name: 'pm-elements.customer-reviews-main',
    view: CustomerReviewsSection,
    inputs: ['product', 'headless'],
  }),
  checkedElementSpec({
    name: 'pm-elements.external-reviews-main',
    view: CriticReviewsSection,
    inputs: ['product', 'headless'],
  }),
  checkedElementSpec({
    name: 'pm-elements.product-options-container',
    view: ProductOptionsContainer,
    inputs: ['optionSelectedCallback', 'selectedOption', 'options', 'hideSingleOption'],
    defaults: { options: [], selectedOption: NO_OPTION, hideSingleOption: false },
    events: ['optionSelected'],
  }),
  checkedElementSpec({
    name: 'pm-elements.product-modifiers-selector',
    view: ProductAddOns,
    inputs: ['product', 'selectedModifiers'],
    defaults: { selectedModifiers: [] },
    events: ['modifierSelectedCallback'],
  }),
  checkedElementSpec({
    name: 'pm-elements.products-filter-container',
    view: PhoneProductsFilter,
    inputs: ['queryParams', 'currentParams', 'paramsChanged', 'onClose'],
  }),
  checkedElementSpec({
    name: 'pm-elements.product-option-label',
    view: ProductOptionLabel,
    inputs: ['option', 'hideSingleOption'],
    defaults: { option: NO_OPTION, hideSingleOption: false },
  }),
  checkedElementSpec({
    name: 'pm-elements.product-price-discount',
    view: OptionPrice,
    inputs: ['option', 'selectedProductModifiers', 'price', 'discountPrice'],
    defaults: { option: NO_OPTION, selectedProductModifiers: [] },
  }),
  checkedElementSpec({
    name: 'pm-elements.product-offers-wrapper',
    view: BestStoreOffer,
    inputs: [
      'merchantIds',
      'merchant',
      'currentMerchantId',
      'availableMerchants',
      'productId',
      'productOptions',
      'option',
    ],
    events: ['merchantChanged', 'productChanged', 'addressChanged'],
  }),
  checkedElementSpec({
    name: 'pm-elements.product-quantity',
    view: ProductQuantity,
    inputs: ['product', 'quantity', 'styleGuide', 'onCurrentOptionClicked', 'onOptionSelected'],
    defaults: { quantity: 1 },
    events: ['currentOptionClicked', 'optionSelected'],
  }),
  checkedElementSpec({
    name: 'pm-elements.product-cart-actions',
    view: ProductCartActions,
    inputs: ['product', 'styleGuide'],
    defaults: { styleGuide: '' },
  }),
  checkedElementSpec({
    name: 'pm-elements.product-availability-notification',
    view: BackInStockFormWithAddress,
    inputs: ['product'],
  }),
  checkedElementSpec({
    name: 'pm-elements.common-modal',
    view: PopupElement,
    inputs: ['data'],
    events: ['modalClosed'],
  }),
  checkedElementSpec({
    name: 'pm-elements.container',
    view: Container,
    inputs: ['container', 'storeUrl'],
    jsonInputs: ['container'],
  }),
  checkedElementSpec({
    name: 'pm-elements.product-selector-container',
    view: AddOnSelects,
    inputs: ['modifiers', 'selectedModifiers'],
    defaults: { selectedModifiers: [] },
    events: ['optionSelectedCallback'],
  }),
  checkedElementSpec({
    name: 'pm-elements.time-scheduler',
    view: DateTimeForm,
    inputs: ['onTimeSelected'],
  }),
]
