/*
 * Loads the container that the last breadcrumb names, or the home page's if there are no
 * breadcrumbs, and draws it under the store's header. If the history entry already holds a
 * container, that one shows and no request goes out. Otherwise `load` fetches it and saves it in
 * the entry. A failure shows a message instead, from which the shopper can run `load` again.
 */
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
import { readBreadcrumbs } from './navigation'
import { StoreFrontHeader } from './store-front-header'
import type { StoreFrontWidgetController } from './store-front-widget-controller'

interface ContainersPageProps {
  controller: StoreFrontWidgetController
  merchant_id: string
  /** The breadcrumbs, as JSON. */
  nav_path?: string
}

/** The store's home page, or another page of shelves and banners that the store has arranged. */
export class ContainersPage extends Component<ContainersPageProps> {
  private readonly breadcrumbs = readBreadcrumbs(this.props.nav_path)
  /** This page's history entry. It keeps the shelves, which show at once when the shopper comes back. */
  private readonly historyEntry = this.props.controller.visitedPages.currentEntry
  private container = this.historyEntry.savedContent as ContainerRecord | undefined
  private failure?: string

  override componentWillMount() {
    if (!this.container) void this.load()
    // Without breadcrumbs, the empty object leaves `title` undefined, and the page gets the site's
    // title.
    const { title } = this.breadcrumbs[this.breadcrumbs.length - 1] ?? {}
    setPageTitle(title ? titleCase(title) : this.props.controller.siteTitle)
  }

  /**
   * An arrow function, because it is handed to `NotLoaded` as a plain callback and still needs
   * this component as `this`.
   */
  private readonly load = async () => {
    const { merchant_id } = this.props
    const { id, query } = this.breadcrumbs[this.breadcrumbs.length - 1] ?? {}
    // There is no container yet when a retry starts, so clearing the message brings the skeleton
    // back.
    this.failure = undefined
    try {
      const { getWebContainer } = orvix().merchants
      this.container = await dataOrThrow(getWebContainer(merchant_id, id, query && { ...query }))
      // An answer without data becomes an empty list. With neither a container nor a failure,
      // `render` would go on showing the skeleton.
      this.container ??= { type: 'vertical_list' }
      // The entry was taken when this page was created. The shopper may have moved on during the
      // request, and the entry that is current by now could belong to another page.
      this.historyEntry.savedContent = this.container
      // Only a page without id and query, the home page, is timed. `performance.now()` counts from
      // the start of the document, so the number includes the time before this request.
      if (!id && !query)
        widgetAnalytics.trackTiming('getWebContainer', Math.round(performance.now()), merchant_id)
    } catch (failure) {
      this.failure = failureText(failure)
    }
  }

  render({ controller, merchant_id }: ContainersPageProps) {
    const { container, failure } = this
    return (
      <div id="containers-container" class={this.breadcrumbs.length ? 'has-breadcrumbs' : ''}>
        <h1 class="pm-unseen">{titleCase(this.breadcrumbs.at(-1)?.title) || 'Shop'}</h1>
        <StoreFrontHeader
          controller={controller}
          merchantId={merchant_id}
          breadcrumbs={this.breadcrumbs}
          showExploreAll
        />
        {container && (
          <ContainerView
            container={container}
            storeUrl={controller.getWidgetParam('store_front_url')}
          />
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
