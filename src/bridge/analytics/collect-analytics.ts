import { pellmoraWidget } from '../pellmora-widget'
import { register } from '../remote-function'
import type { AnalyticsAction, AnalyticsActionName } from './analytics-action'
import { AnalyticsManager } from './analytics-manager'

declare module '../pellmora-widget' {
  interface SdkGlobal {
    __ownsAnalytics?: boolean
  }
}

/** The events for which `AnalyticsManager` has a method of the same name. */
const MANAGER_METHODS: readonly AnalyticsActionName[] = [
  'setUserId',
  'trackView',
  'productPage',
  'trackEvent',
  'trackTiming',
  'trackException',
  'addToCart',
  'removeFromCart',
  'beginCheckout',
  'purchase',
]

/**
 * Makes this window the one that collects analytics: it receives the events of all windows of the page. Several
 * widgets may call this, and each event is still counted once.
 */
export function collectAnalytics(addPixels = addFacebookPixels) {
  if (pellmoraWidget.__ownsAnalytics) return
  pellmoraWidget.__ownsAnalytics = true
  const manager = AnalyticsManager.getInstance()
  register('Analytics_dispatchAction', async action => reportToAnalyticsServices(action, addPixels))
  register('setDimension', async dimension => manager.setDimension(dimension))
}

/** Passes an event on to the analytics services. */
export function reportToAnalyticsServices(
  { action_name, action_params }: AnalyticsAction,
  addPixels = addFacebookPixels,
) {
  if (action_name === 'initFacebook') {
    addPixels(Array.isArray(action_params) ? action_params : action_params.ids)
  } else if (MANAGER_METHODS.includes(action_name)) {
    AnalyticsManager.getInstance()[action_name](action_params as never)
  }
}

function addFacebookPixels(ids: readonly string[]) {
  for (const id of ids) AnalyticsManager.getInstance().addFacebookPixel(id)
}
