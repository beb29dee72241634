import { Component } from 'preact'
import { widgetAnalytics } from '../bridge/analytics/widget-analytics'
import { setPageTitle } from '../bridge/page/document-head'
import { dataOrThrow } from '../client/data-or-throw'
import { failureText } from '../client/failure-text'
import { orvix } from '../client/orvix'
import type { ContainerRecord } from '../client/records/container'
import { NotLoaded } from '../pieces/not-loaded'
import { Skeleton } from '../pieces/skeleton'
import { ContainerView } from '../products/containers/container-view'
import { titleCase } from '../tools/capitalize'
import { readPath } from './navigation'
import { StoreFrontHeader } from './store-front-header'
import type { StoreFrontWidgetController } from './store-front-widget-controller'

interface ContainersPageProps {
  /** The store front to which this page belongs. */
  shop: StoreFrontWidgetController
  merchant_id: string
  /** The breadcrumbs in the address, as JSON. */
  nav_path?: string
}

/** The store's home page, or another page that the store has composed of shelves and banners. */
export class ContainersPage extends Component<ContainersPageProps> {
  private readonly path = readPath(this.props.nav_path)
  /**
   * Keeps the page's container (the shelves and banners), so that it shows at once when the shopper comes
   * back.
   */
  private readonly visit = this.props.shop.visitedPages.currentPage
  private container = this.visit.savedContent as ContainerRecord | undefined
  private failure?: string

  override componentWillMount() {
    if (!this.container) void this.load()
    const { title } = this.path[this.path.length - 1] ?? {}
    setPageTitle(title ? titleCase(title) : this.props.shop.siteTitle)
  }

  private readonly load = async () => {
    const { merchant_id } = this.props
    const { id, query } = this.path[this.path.length - 1] ?? {}
    this.failure = undefined
    try {
      const { getWebContainer } = orvix().merchants
      this.container = await dataOrThrow(getWebContainer(merchant_id, id, query && { ...query }))
      this.container ??= { type: 'vertical_list' }
      this.visit.savedContent = this.container
      if (!id && !query)
        widgetAnalytics.trackTiming('getWebContainer', Math.round(performance.now()), merchant_id)
    } catch (failure) {
      this.failure = failureText(failure)
    }
  }

  render({ shop, merchant_id }: ContainersPageProps) {
    const { container, failure } = this
    return (
      <div id="containers-container" class={this.path.length ? 'has-breadcrumbs' : ''}>
        <h1 class="pm-unseen">{titleCase(this.path.at(-1)?.title) || 'Shop'}</h1>
        <StoreFrontHeader shop={shop} merchantId={merchant_id} path={this.path} showExploreAll />
        {container && (
          <ContainerView container={container} storeUrl={shop.getWidgetParam('store_front_url')} />
        )}
        {failure && (
          <NotLoaded title="The shelves didn’t load" reason={failure} onRetry={this.load} />
        )}
        {!container && !failure && (
          <div class="containers-waiting">
            <Skeleton picture lines={['35%', '100%', '100%']} />
          </div>
        )}
      </div>
    )
  }
}
