/*
 * Ties the store front's markup to the loader, the scroll position and the height that the
 * controller deals with. `canShow` picks one of two states, loader visible or this element
 * visible, though the markup is rendered in both. After the first render and each update, the
 * loader is switched and then `visitedPages` gets the element. From mounting to unmounting,
 * changes of height go to the controller, which passes them on only from inside a frame.
 */
import { Component, createRef } from 'preact'
import { isOurOutermostWindow } from '../bridge/page/main-window'
import { TermsFooter } from '../common/terms-footer'
import { watchHeight } from '../common/watch-height'
import { PAGE_TOP_CLASS } from '../pieces/show-at-page-top'
import { inBackground } from '../tools/in-background'
import { Outlet } from '../view/outlet'
import { CartAnnouncer } from './cart-announcer'
import { CategoryMenu } from './menu/category-menu'
import type { StoreFrontWidgetController } from './store-front-widget-controller'

interface StoreFrontLayoutProps {
  controller: StoreFrontWidgetController
  /** Undefined until the store is known. Until then the page is hidden. */
  merchantId?: string
}

/** What surrounds every page: the menu, the store's message for shoppers, and the footer. */
export class StoreFrontLayout extends Component<StoreFrontLayoutProps> {
  private readonly element = createRef<HTMLDivElement>()
  /**
   * Does nothing until mounting replaces it, so `componentWillUnmount` can call it without a
   * check.
   */
  private stopWatchingHeight = () => {}

  override componentDidMount() {
    this.stopWatchingHeight = watchHeight(this.element.current!, height =>
      this.props.controller.onHeightChange(height),
    )
    this.updateLoaderAndScroll()
  }

  override componentDidUpdate() {
    this.updateLoaderAndScroll()
  }

  override componentWillUnmount() {
    this.stopWatchingHeight()
  }

  private updateLoaderAndScroll() {
    const { controller } = this.props
    // The loader isn't part of this component's markup, so `render` can't switch it, and it may be
    // absent.
    const loader = document.getElementById('pm-loader')
    if (loader) loader.hidden = this.canShow
    controller.visitedPages.setScrollAndFocus(this.element.current!)
  }

  /**
   * Knowing the store isn't enough: in a frame, if the settings never come, this stays false until
   * 1000 ms have passed and `canBeShown` stops waiting.
   */
  private get canShow() {
    return this.props.merchantId !== undefined && this.props.controller.canBeShown
  }

  render({ controller, merchantId }: StoreFrontLayoutProps) {
    // In the outermost window the parameter makes no difference. In a frame, the class is set
    // unless `enable_dynamic_height` is on.
    const hasStaticHeight =
      !isOurOutermostWindow() && !controller.getWidgetParam('enable_dynamic_height')
    const isProductPage = controller.router.current?.name === 'widget.product'
    return (
      <div
        ref={this.element}
        id="pm-store-front"
        class={`pm-page ${hasStaticHeight ? 'store-front-static-height' : ''}`}
        hidden={!this.canShow}
      >
        {controller.getWidgetParam('show_top_menu') && (
          <div id="categories-browser-container" class="categories-browser-container">
            <CategoryMenu
              merchantId={merchantId}
              storeUrl={controller.getWidgetParam('store_front_url')}
              onMenuItemClick={({ query, query_path }) =>
                inBackground(controller.navigation.navigateToSearch(query, undefined, query_path))
              }
            />
          </div>
        )}
        {/* The store's message for shoppers appears here. */}
        <div
          class={`${PAGE_TOP_CLASS} ${isProductPage ? 'pm-one-line' : ''}`}
          tabIndex={-1}
          aria-live="polite"
        />
        {merchantId && <Outlet />}
        <CartAnnouncer />
        {controller.getWidgetParam('show_policies') && <TermsFooter merchantId={merchantId} />}
      </div>
    )
  }
}
