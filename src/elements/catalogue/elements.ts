import { lateView } from '../../pieces/late-view'
import { elementSpec } from '../define-element'
import { ModalLocation } from './address-line'
import { CommonModal } from './common-modal'
import { DeliveryOffersWithAddress } from './delivery-offers'
import { ProductBackInStockForm } from './product-back-in-stock-form'
import { ProductBadgeButtons, ProductBadges } from './product-badges'
import { ProductCartActions } from './product-cart-actions'
import { ModifierSelects, ProductModifiers } from './product-modifiers'
import { ProductOptionLabel } from './product-option-label'
import { ProductOptionsContainer } from './product-options-container'
import { ProductPriceDiscount } from './product-price-discount'
import { ProductQuantity } from './product-quantity'
import { PRODUCT_TILE_ELEMENT } from './product-tile'

// Few pages have these elements. Each of their scripts loads only on a page that has such an element.
const loadReviews = () => import('./reviews')
const CustomerReviewsSection = lateView(async () => (await loadReviews()).CustomerReviewsSection)
const CriticReviewsSection = lateView(async () => (await loadReviews()).CriticReviewsSection)
const Container = lateView(async () => (await import('./containers/container')).Container)
const MerchantDefinedForm = lateView(
  async () => (await import('./merchant-form')).MerchantDefinedForm,
)
const BestStoreOffer = lateView(async () => (await import('./best-store-offer')).BestStoreOffer)
const ProductsFilterContainer = lateView(
  async () => (await import('./products-filter-container')).ProductsFilterContainer,
)
const TimeScheduler = lateView(
  async () => (await import('../../pieces/time-scheduler')).TimeScheduler,
)

/**
 * The elements that show a store's products. Merchants' pages and installed apps use these names, inputs and
 * events: never change them.
 */
export const CATALOGUE_ELEMENTS = [
  elementSpec({ name: 'pm-elements.form', view: MerchantDefinedForm, inputs: ['formId'] }),
  PRODUCT_TILE_ELEMENT,
  elementSpec({ name: 'pm-elements.product-badges', view: ProductBadges, inputs: ['product'] }),
  elementSpec({
    name: 'pm-elements.product-badge-icons',
    view: ProductBadgeButtons,
    inputs: ['product', 'isHorizontalView'],
    defaults: { isHorizontalView: false },
  }),
  elementSpec({
    name: 'pm-elements.customer-reviews-main',
    view: CustomerReviewsSection,
    inputs: ['product', 'headless'],
  }),
  elementSpec({
    name: 'pm-elements.external-reviews-main',
    view: CriticReviewsSection,
    inputs: ['product', 'headless'],
  }),
  elementSpec({
    name: 'pm-elements.product-options-container',
    view: ProductOptionsContainer,
    inputs: ['optionSelectedCallback', 'selectedOption', 'options', 'hideSingleOption'],
    defaults: { options: [], hideSingleOption: false },
    events: ['optionSelected'],
  }),
  elementSpec({
    name: 'pm-elements.product-modifiers-selector',
    view: ProductModifiers,
    inputs: ['product', 'selectedModifiers'],
    defaults: { selectedModifiers: [] },
    events: ['modifierSelectedCallback'],
  }),
  elementSpec({
    name: 'pm-elements.products-filter-container',
    view: ProductsFilterContainer,
    inputs: ['queryParams', 'currentParams', 'paramsChanged', 'onClose'],
  }),
  elementSpec({
    name: 'pm-elements.product-option-label',
    view: ProductOptionLabel,
    inputs: ['option', 'hideSingleOption'],
    defaults: { hideSingleOption: false },
  }),
  elementSpec({
    name: 'pm-elements.product-price-discount',
    view: ProductPriceDiscount,
    inputs: ['option', 'selectedProductModifiers', 'price', 'discountPrice'],
    defaults: { selectedProductModifiers: [] },
  }),
  elementSpec({
    name: 'pm-elements.offer-type-offers-container',
    view: DeliveryOffersWithAddress,
    inputs: ['product', 'optionId', 'modalLocation'],
    defaults: { modalLocation: ModalLocation.underElement },
  }),
  elementSpec({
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
  elementSpec({
    name: 'pm-elements.product-quantity',
    view: ProductQuantity,
    inputs: ['product', 'quantity', 'styleGuide', 'onCurrentOptionClicked', 'onOptionSelected'],
    defaults: { quantity: 1 },
    events: ['currentOptionClicked', 'optionSelected'],
  }),
  elementSpec({
    name: 'pm-elements.product-cart-actions',
    view: ProductCartActions,
    inputs: ['product', 'styleGuide'],
    defaults: { styleGuide: '' },
  }),
  elementSpec({
    name: 'pm-elements.product-availability-notification',
    view: ProductBackInStockForm,
    inputs: ['product'],
  }),
  elementSpec({
    name: 'pm-elements.common-modal',
    view: CommonModal,
    inputs: ['data'],
    events: ['modalClosed'],
  }),
  elementSpec({
    name: 'pm-elements.container',
    view: Container,
    inputs: ['container', 'storeUrl'],
    jsonInputs: ['container'],
  }),
  elementSpec({
    name: 'pm-elements.product-selector-container',
    view: ModifierSelects,
    inputs: ['modifiers', 'selectedModifiers'],
    defaults: { selectedModifiers: [] },
    events: ['optionSelectedCallback'],
  }),
  elementSpec({
    name: 'pm-elements.time-scheduler',
    view: TimeScheduler,
    inputs: ['onTimeSelected'],
  }),
]
