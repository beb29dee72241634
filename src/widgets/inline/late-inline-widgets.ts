/*
 * Lets a page create any of these inline widgets at once, while one script with all the real
 * classes loads on first use. Each list names the methods that a page may call or assign before
 * then; such calls wait for the instance. A method that is missing from its list is undefined
 * until the instance exists.
 */
import { lateClass } from '../late-class'

/** Most pages have none of our elements, and hardly one has two of these. */
const widgets = () => import('./inline-widgets')
/** What pages give to any of them. */
const ANY = ['on', 'onPerformAction'] as const

export const CheckoutInlineWidget = lateClass(
  async () => (await widgets()).CheckoutInlineWidget,
  [...ANY, 'onGoToLogin'],
)
export const ContainersInlineWidget = lateClass(
  async () => (await widgets()).ContainersInlineWidget,
  [
    ...ANY,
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
  ANY,
)
export const EventsInlineWidget = lateClass(
  async () => (await widgets()).EventsInlineWidget,
  [
    ...ANY,
    'showSingleEventWidget',
    'showEventsWidget',
    'showEvent',
    'showLinked',
    'canUseExternalCheckout',
    'onInnerHeightChanged',
    'onGoToCheckout',
    'onOpenProduct',
  ],
)
export const ProductOffersInlineWidget = lateClass(
  async () => (await widgets()).ProductOffersInlineWidget,
  [...ANY, 'onSwitchCart', 'onAddressChanged', 'setMerchant', 'revert'],
)
/**
 * `getOrigin` gives a promise of the text until the instance exists, and the text itself
 * afterwards; `await` works with both.
 */
export const WineClubPlanInlineWidget = lateClass(
  async () => (await widgets()).WineClubPlanInlineWidget,
  [...ANY, 'getOrigin', 'setClubByUrlParam', 'onGoToCheckout', 'onShowDetails'],
)
