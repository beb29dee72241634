import { pellmoraWidget } from '../pellmora-widget'
import { register } from '../remote-function'
import type { AnalyticsAction, AnalyticsActionName } from './analytics-action'
import { AnalyticsManager } from './analytics-manager'

declare module '../pellmora-widget' {
  interface SdkGlobal {
    /** Whether a script in this window already receives the events of all frames. */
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
 * Makes this window receive the events of all its frames, and pass them on to Google and Facebook. Only the
 * first call has an effect, so that each event counts once.
 */
export function collectAnalytics(addPixels = addFacebookPixels) {
  if (pellmoraWidget.__ownsAnalytics) return
  pellmoraWidget.__ownsAnalytics = true
  const manager = AnalyticsManager.getInstance()
  register('Analytics_dispatchAction', async action => reportToAnalyticsServices(action, addPixels))
  register('setDimension', async dimension => manager.setDimension(dimension))
}

/** Passes an event on to Google and Facebook. */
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
