/*
 * Builds the header from three sources at each render: the router's current screen gives the title
 * and the back button, the app's configuration decides on the search, filter and cart buttons, and
 * the parent passes the number of items in the cart. The buttons hold no state of their own and
 * hand each tap to the service in charge. The store's name appears as a button only on
 * 'core.views' in an app with several stores, and leads to the store chooser.
 */
import { FixedAriaLabelButton } from '../../../pieces/fixed-aria-label-button'
import { undoLastStep } from '../../../pieces/step-back'
import { loadWithSpinner } from '../../../shopper/load-with-spinner'
import { inBackground } from '../../../tools/in-background'
import { Markup } from '../../../view/markup'
import { appRouter, type HeaderParams } from '../app-router'
import { productsNavigation } from '../browse/products-navigation'
import { openSearchPreview } from '../browse/search-modal'
import { appConfig } from '../config/app-config-service'
import { currentStore } from '../current-store'
import { orderFlow } from '../order-flow'
import { sideMenu } from './side-menu'

/**
 * The filter's code is fetched on a tap, not with the header. If loading gives no module, the `?.`
 * makes the tap do nothing more.
 */
const openFilter = async () =>
  (await loadWithSpinner(() => import('../browse/filter-modal')))?.openFilter()

/** The header of a store's screens: their title, and the buttons for back, menu, search, filter and cart. */
export function AppHeader({ cartItemCount }: { cartItemCount: number }) {
  // Before the router has a current screen, both values are undefined, and the header shows
  // neither a title nor a back button.
  const { name, params } = appRouter().current ?? {}
  // The cast is not checked at run time: screens that want a title or a back button have to pass
  // `title` and `canGoBack` in their params. A title with "search" anywhere in it, in upper or
  // lower case, is hidden from view.
  const { title, canGoBack } = (params ?? {}) as HeaderParams
  const hasSeveralStores = Boolean(appConfig().getParam('storeIds'))
  // Asked by name for 'search', 'filter' and 'cart' below. The cart's count is a matter of its
  // own: 0 shows no badge, 99 a normal one, and 100 adds the class 'many' but is still written out
  // in full.
  const hasButton = (name: string) => appConfig().getConfigParam(name)
  return (
    <header class="app-header pm-header-background">
      {canGoBack && (
        <FixedAriaLabelButton
          fixedAriaLabel="header-go-back"
          id="back"
          class="pm-icon-button"
          icon="fa-chevron-left"
          iconOnly
          onClick={() => undoLastStep() || productsNavigation().goBack()}
        >
          Back
        </FixedAriaLabelButton>
      )}
      <FixedAriaLabelButton
        fixedAriaLabel="side-menu-button"
        class="pm-icon-button"
        icon="fa-bars"
        iconOnly
        onClick={() => sideMenu().toggleLeft()}
      >
        Menu
      </FixedAriaLabelButton>
      {hasSeveralStores && name === 'core.views' && (
        <button
          type="button"
          class="store-name pm-primary-color"
          aria-label="Change store"
          aria-labelledby="store-name"
          title="Change store"
          onClick={() => inBackground(appRouter().go('multistore.main'))}
        >
          <span id="store-name">{currentStore().merchant.name}</span>
        </button>
      )}
      {title && (
        // In search results only screen readers need the title "Search".
        <h1 class={/search/i.test(title) ? 'pm-unseen' : 'title'}>
          <Markup text={title} />
        </h1>
      )}
      <div id="right">
        {hasButton('search') && (
          <FixedAriaLabelButton
            fixedAriaLabel="search-products"
            id="search"
            class="pm-icon-button"
            icon="fa-search"
            iconOnly
            onClick={openSearchPreview}
          >
            Search
          </FixedAriaLabelButton>
        )}
        {hasButton('filter') && (
          <FixedAriaLabelButton
            fixedAriaLabel="filter-products"
            id="filter-open-button"
            class="pm-icon-button"
            icon="fa-sliders"
            iconOnly
            onClick={openFilter}
          >
            Filter
          </FixedAriaLabelButton>
        )}
        {hasButton('cart') && (
          <button
            type="button"
            id="cart"
            class="pm-icon-button"
            aria-label="cart-button"
            aria-labelledby="cart-name cart-count"
            onClick={() => inBackground(orderFlow().goToCheckout())}
          >
            <i id="cart-name" class="fa fa-shopping-cart" role="img" aria-label="Cart" />
            {cartItemCount > 0 && (
              <span
                id="cart-count"
                class={`pm-count ${cartItemCount > 99 ? 'many' : ''}`}
                translate={false}
              >
                {cartItemCount}
              </span>
            )}
          </button>
        )}
      </div>
    </header>
  )
}
