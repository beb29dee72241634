/*
 * Shows a store's wine clubs in a frame and ties the club on show to the `club-id` parameter of
 * the page's URL. The constructor builds the first route from the merchant's id and that URL.
 * Later, `toUrlParams` turns a location reported by the widget's page into parameters, and
 * `routeFromUrl` turns the URL back into a route.
 */
import type { InitializationParams } from '../bridge/initialization-params'
import { buildURL } from '../bridge/page/document-head'
import type { CustomerData } from '../bridge/remote-functions'
import { translate_wine_clubs } from '../bridge/store-site-url'
import type { WidgetLocationData } from '../bridge/widget-calls'
import type { MerchantRecord } from '../client/records/merchant'
import { storeIdOf } from '../models/store-ids'
import { nextWidgetNumber } from './base-widget'
import { LinkableWidget, type UrlParams, urlForWidget } from './linkable-widget'

interface WineClubParams extends InitializationParams<'WineClub'> {
  merchant_id?: string
  /** Shows the list of clubs first, even if the page's URL names a club. */
  starts_with_list?: boolean
}

/** A store's wine clubs in a frame of the merchant's page. */
export class WineClubWidget extends LinkableWidget<'WineClub'> {
  private readonly merchantId?: string

  constructor(
    element: string | Element,
    { merchant_id, starts_with_list, ...settings }: WineClubParams = {},
    onReady?: (widget: WineClubWidget) => void,
  ) {
    // A bare `?` has no parameters, so no club can be found in it. `this` can't be used before
    // `super`, which is why the number comes from `nextWidgetNumber` here and from
    // `this.widgetNumber` in `routeFromUrl`.
    const url = starts_with_list ? '?' : urlForWidget(nextWidgetNumber('WineClub'))
    super({
      name: 'WineClub',
      element,
      iframe_id: 'pellmora-wine-club-iframe',
      widget_base_url: buildURL('wine_club'),
      widget_url_hash: merchant_id && `#${translate_wine_clubs(merchant_id, url)}`,
      initialization_params: settings,
      on_ready: onReady,
    })
    // Set only after `super` has returned, so `routeFromUrl` would give undefined if it ran during
    // the base constructor.
    this.merchantId = merchant_id
    this.registerMessages([
      'showDetails',
      'goToCheckout',
      'goToLogin',
      'goToClub',
      'innerHeightChanged',
      'openUs',
      'closeUs',
    ])
  }

  setMerchant(merchant: MerchantRecord | string) {
    this.updateLocationHash(`#/widget/${storeIdOf(merchant)}/wine_clubs`)
  }

  /** Has no effect: the page notices sign-ins itself. Deployers and merchants' code still call it. */
  customerChanged(customer: CustomerData | null) {
    return this.makeCall('customerChanged', customer)
  }

  protected urlParamNames() {
    return ['club-id']
  }

  /**
   * The list of clubs gives an empty array, a known screen without parameters. A club with the id
   * "12" gives `[['club-id', '12']]`. Other states, and a club without an id, give undefined.
   */
  protected toUrlParams({ stateName, state }: WidgetLocationData): UrlParams | undefined {
    if (stateName === 'widget.wine_clubs') return []
    const { club_id } = state as { club_id?: string }
    return stateName === 'widget.club' && club_id ? [['club-id', club_id]] : undefined
  }

  protected routeFromUrl() {
    return (
      this.merchantId &&
      `#${translate_wine_clubs(this.merchantId, urlForWidget(this.widgetNumber))}`
    )
  }
}
