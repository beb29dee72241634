/*
 * Renders the surroundings of the current page at once, but keeps them hidden until `canShow` is
 * true. The same getter hides the loader, so the two swap places in one update. That swap, and the
 * return to the right scroll position, need the finished DOM and therefore run in `afterDrawing`,
 * following the first render and each update. A height watcher runs alongside for as long as the
 * component is mounted and reports to `shop`.
 */
import { Component, createRef } from 'preact'
import { isOurTopWindow } from '../bridge/page/main-window'
import { TermsFooter } from '../common/terms-footer'
import { watchHeight } from '../common/watch-height'
import { ASIDES_CLASS } from '../pieces/aside'
import { inBackground } from '../tools/in-background'
import { Outlet } from '../view/outlet'
import { CartAnnouncer } from './cart-announcer'
import { CategoryMenu } from './menu/category-menu'
import type { StoreFrontWidgetController } from './store-front-widget-controller'

interface StoreFrontPageProps {
  shop: StoreFrontWidgetController
  /** Undefined until the store is known. Until then the page is hidden. */
  merchantId?: string
}

/** What surrounds every page of the store front: the menu, the store's message and the footer. */
export class StoreFrontPage extends Component<StoreFrontPageProps> {
  private readonly page = createRef<HTMLDivElement>()
  private stopWatching = () => {}

  override componentDidMount() {
    // Preact has set the ref by the time this runs, hence the `!`. `shop` is read from the props
    // at each change of height, so the callback doesn't hold on to an old one.
    this.stopWatching = watchHeight(this.page.current!, height =>
      this.props.shop.onHeightChange(height),
    )
    this.afterDrawing()
  }

  override componentDidUpdate() {
    this.afterDrawing()
  }

  override componentWillUnmount() {
    this.stopWatching()
  }

  private afterDrawing() {
    const { shop } = this.props
    const loader = document.getElementById('pm-loader')
    if (loader) loader.hidden = this.canShow
    // Follows each update, not just the first, because `Outlet` can change its content while this
    // component stays mounted.
    shop.visitedPages.restoreScroll(this.page.current!)
  }

  /**
   * Both conditions count: without an id this is false even after the 1000 ms that `canBeShown`
   * waits at most for settings.
   */
  private get canShow() {
    return this.props.merchantId !== undefined && this.props.shop.canBeShown
  }

  render({ shop, merchantId }: StoreFrontPageProps) {
    const hasStaticHeight = !isOurTopWindow() && !shop.getWidgetParam('enable_dynamic_height')
    // `current` can be undefined, in which case this is false and the message area keeps its
    // normal layout.
    const isProductPage = shop.states.current?.name === 'widget.product'
    return (
      <div
        ref={this.page}
        id="pm-store-front"
        class={`pm-page ${hasStaticHeight ? 'store-front-static-height' : ''}`}
        hidden={!this.canShow}
      >
        {shop.getWidgetParam('show_top_menu') && (
          <div id="categories-browser-container" class="categories-browser-container">
            <CategoryMenu
              merchantId={merchantId}
              storeUrl={shop.getWidgetParam('store_front_url')}
              onMenuItemClick={({ query, query_path }) =>
                inBackground(shop.navigation.navigateToSearch(query, undefined, query_path))
              }
            />
          </div>
        )}
        <div
          class={`${ASIDES_CLASS} ${isProductPage ? 'pm-one-line' : ''}`}
          tabIndex={-1}
          aria-live="polite"
        />
        {merchantId && <Outlet />}
        <CartAnnouncer />
        {shop.getWidgetParam('show_policies') && <TermsFooter merchantId={merchantId} />}
      </div>
    )
  }
}
