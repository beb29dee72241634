import { lateClass } from '../late-class'

/** Most pages have none of our elements, and hardly one has two of these. */
const widgets = () => import('./inline-widgets')

export const CheckoutInlineWidget = lateClass(
  async () => (await widgets()).CheckoutInlineWidget,
  ['onGoToLogin'],
)
export const ContainersInlineWidget = lateClass(
  async () => (await widgets()).ContainersInlineWidget,
  [
    'on',
    'performAction',
    'onOpenProducts',
    'onOpenProductSearch',
    'onOpenProductsQuery',
    'onOpenBasicCategory',
    'onOpenCategory',
    'onOpenEvent',
    'onOpenProduct',
    'onUseCoupon',
    'onInnerHeightChanged',
  ],
)
export const CorporateOrdersInlineWidget = lateClass(
  async () => (await widgets()).CorporateOrdersInlineWidget,
  [],
)
export const EventsInlineWidget = lateClass(
  async () => (await widgets()).EventsInlineWidget,
  [
    'on',
    'showSingleEventWidget',
    'showEventsWidget',
    'showEvent',
    'canUseExternalCheckout',
    'onInnerHeightChanged',
    'onGoToCheckout',
    'onOpenProduct',
  ],
)
export const ProductOffersInlineWidget = lateClass(
  async () => (await widgets()).ProductOffersInlineWidget,
  ['onSwitchCart', 'onAddressChanged', 'setMerchant', 'revert'],
)
export const WineClubPlanInlineWidget = lateClass(
  async () => (await widgets()).WineClubPlanInlineWidget,
  ['on', 'getOrigin', 'setClubByUrlParam', 'onGoToCheckout', 'onShowDetails'],
)
