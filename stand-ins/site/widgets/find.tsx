/*
 * Runs a product search page whose state lives in the router. The menu, search field, filter and
 * product list don't change each other directly: each sends a new query to the router, and the
 * outlet draws the matching screen with it. Actions that arrive from outside through the bridge
 * end in the same routes. The API host, the actions service and the cart functions are set up
 * first, because the screens and the code at the end depend on them.
 */
import { Component } from 'preact'
import { register } from '../../../src/bridge/remote-function'
import { orvix } from '../../../src/client/orvix'
import type { SearchParams } from '../../../src/client/records/search'
import { actionsService } from '../../../src/common/actions-service'
import { usageStatistics } from '../../../src/common/send-ping-service'
import { WidgetActionsService } from '../../../src/common/widget-actions-service'
import { openModal } from '../../../src/pieces/modal'
import { ProductsBrowser } from '../../../src/store-front/browser/products-browser'
import { StoreProductsBrowsing } from '../../../src/store-front/browser/store-products-browsing'
import { isFilterOpen } from '../../../src/store-front/filter/filter-overlay'
import { FilterPanel } from '../../../src/store-front/filter/filter-panel'
import { FilterScreen } from '../../../src/store-front/filter/filter-screen'
import { CategoryMenu } from '../../../src/store-front/menu/category-menu'
import type { ProductListLayout } from '../../../src/store-front/navigation'
import { StoreFrontSearch } from '../../../src/store-front/search/store-front-search'
import { Outlet } from '../../../src/view/outlet'
import { mount } from '../../../src/view/redraw'
import { Router } from '../../../src/view/router'
import { PROVIDENCE_ID } from '../../backend/shop/stores'
import { provideCart } from './find/cart'
import { ColorSwitch } from './gallery/color-switch'

orvix().setAPIHostByOrigin('http://127.0.0.1:3001')
// Must come before actionsService() is called near the end, which registers its actions on the
// service provided here.
actionsService.provide(() => new WidgetActionsService('StoreFront'))
usageStatistics().init('StoreFrontWidget', {})
// Registered before the mount, so that product tiles find the cart functions from their first
// click on.
provideCart()

const STORE_URL = 'http://127.0.0.1:3000/elements.html'

interface ScreenParams {
  shop: { query: SearchParams; style?: ProductListLayout }
  /** A list as in the phone app: it loads more products when the shopper scrolls. */
  app: { query: SearchParams }
  product: { id: string }
}

/**
 * The views name classes that are declared further down. This works because the arrow functions
 * run only when a screen is drawn, after the whole module has been evaluated.
 */
const router: Router<ScreenParams> = new Router<ScreenParams>({
  shop: {
    url: '/shop?query:json&style',
    params: { query: {} },
    view: params => <ShopPage {...params} />,
  },
  app: {
    url: '/app?query:json',
    params: { query: {} },
    view: params => <EndlessListPage {...params} />,
  },
  product: { url: '/product/:id', view: ({ id }) => <h1>Product {id}</h1> },
})

/**
 * Passes no style, so a new search doesn't take along the layout chosen before. Changing the style
 * goes the other way and keeps the query.
 */
const showSearch = (query: SearchParams) => router.go('shop', { query, style: undefined })

class ShopPage extends Component<ScreenParams['shop']> {
  /**
   * Read once, when the component is created. Later renders pass on the same id, even if the
   * router's current entry has changed since.
   */
  private readonly historyEntryId = router.current?.id
  private isFilterShown = isFilterOpen()

  render({ query, style }: ScreenParams['shop']) {
    // Spread into all four pieces below, so that they work on the same merchant and query.
    const page = { merchantId: PROVIDENCE_ID, storeUrl: STORE_URL, queryParams: query }
    // Shared by the button and the panel itself. It matters only in windows up to 700 pixels wide:
    // at 701 the panel is rendered whatever this flag says.
    const toggleFilter = () => {
      this.isFilterShown = !this.isFilterShown
    }
    // Sorting sends skip back to 0, since a position in the old order means nothing in the new
    // one: a shopper at skip 40 who sorts starts again at the first product. Changing the page
    // replaces only skip and keeps the order.
    return (
      <>
        <CategoryMenu {...page} onMenuItemClick={choice => showSearch(choice.query)} />
        <div class="find-head">
          <StoreFrontSearch
            {...page}
            query={query.text}
            onSearch={({ params }) => showSearch(params)}
            onInputClear={() => showSearch({})}
            onKeywordClick={({ params }) => showSearch(params)}
            onProductClick={({ id }) => router.go('product', { id })}
          />
          <button
            type="button"
            class="find-filter pm-icon-button"
            aria-label="Filter"
            onClick={toggleFilter}
          >
            <i class="fa fa-sliders" />
          </button>
          <ColorSwitch />
        </div>
        <div class="find-page">
          {(innerWidth > 700 || this.isFilterShown) && (
            <FilterPanel
              {...page}
              toggleFilter={toggleFilter}
              onParamsChanged={(query: SearchParams) => showSearch(query)}
            />
          )}
          <StoreProductsBrowsing
            {...page}
            historyEntry={this.historyEntryId}
            itemStyle={style}
            onStyleChange={style => router.go('shop', { query, style })}
            onSortParamChange={order => showSearch({ ...query, order, skip: 0 })}
            onPageChange={skip => showSearch({ ...query, skip })}
          />
        </div>
      </>
    )
  }
}

class EndlessListPage extends Component<ScreenParams['app']> {
  private readonly historyEntryId = router.current?.id

  /**
   * An arrow function in a field, so that it keeps its component when the button calls it without
   * one. The query is read at the click and is the filter's starting point.
   */
  private readonly openFilter = () => {
    const { query } = this.props
    // The callbacks inside use hide before this assignment is done. That is fine as long as they
    // run after openModal() has returned, which is why onClose wraps the call.
    const hide = openModal(() => (
      <FilterScreen
        merchantId={PROVIDENCE_ID}
        queryParams={query}
        onClose={() => hide()}
        onSubmitParams={query => {
          // Closes the filter before the route changes, and goes to the same endless list instead
          // of the shop screen.
          hide()
          router.go('app', { query })
        }}
      />
    ))
  }

  render({ query }: ScreenParams['app']) {
    return (
      <>
        <div class="find-head">
          <button type="button" class="button-stable" onClick={this.openFilter}>
            Filter
          </button>
        </div>
        <ProductsBrowser
          merchantId={PROVIDENCE_ID}
          queryParams={query}
          historyEntry={this.historyEntryId}
          itemStyle="tile"
          showNoMoreProducts
          bannersAmount={4}
        />
      </>
    )
  }
}

const pageActions = actionsService()
pageActions.registerAction('openProduct', ({ id }) => router.go('product', { id }))
// Both action names lead to the same search, with the query taken from query_params.
pageActions.registerAction('openProducts', ({ query_params }) => showSearch(query_params))
pageActions.registerAction('openProductsQuery', ({ query_params }) => showSearch(query_params))
// Lets code on the other side of the bridge trigger the actions registered above by name. The cast
// only satisfies the compiler and checks nothing at run time.
register('StoreFront_performAction', async ({ action, params }) =>
  pageActions.performReceivedAction(action, params as object),
)

// Started before the outlet is mounted, because the screens read router.current while they are
// being created.
router.start()
mount(() => <Outlet router={router} />, document.getElementById('pm-store-front')!)
