import type { NavPathEntry } from '../bridge/store-site-url'
import type { SearchParams } from '../client/records/search'
import { NamedButton } from '../pieces/named-button'
import { titleCase } from '../tools/capitalize'
import { inBackground } from '../tools/in-background'
import { StoreFrontSearch } from './search/store-front-search'
import type { StoreFrontWidgetController } from './store-front-widget-controller'

interface StoreFrontHeaderProps {
  shop: StoreFrontWidgetController
  merchantId: string
  /** The way that led here. */
  path: readonly NavPathEntry[]
  /** What the page shows, where that is no step of the way; empty while it is not known. */
  here?: string
  /** The text that is searched for. */
  query?: string
  /** Hears of another one while it is typed. */
  onTyped?(text: string): void
  showExploreAll?: boolean
  /** Opens the filter of a list, and closes it. */
  toggleFilter?(): void
}

/** What each page begins with: a search, and the way back. */
export function StoreFrontHeader(props: StoreFrontHeaderProps) {
  const { shop, merchantId, query, onTyped, showExploreAll } = props
  /** Begins a way of its own. */
  const search = (params: SearchParams, title: string, text?: string) =>
    inBackground(shop.navigation.navigateToSearch(params, text, [{ title, query: { ...params } }]))
  const showAll = () => inBackground(shop.navigation.exploreAll())
  return (
    <div class="store-front-header">
      {shop.getWidgetParam('show_search_box') && (
        <StoreFrontSearch
          merchantId={merchantId}
          query={query}
          storeUrl={shop.getWidgetParam('store_front_url')}
          onTyped={onTyped}
          onSearch={({ params }) => search(params, params.text, params.text)}
          onInputClear={showAll}
          onKeywordClick={({ name, params }) => search(params, name, name)}
          onProductClick={product => shop.openProduct(product)}
        />
      )}
      {showExploreAll && (
        <button type="button" class="button-pellmora-outline explore-all" onClick={showAll}>
          Explore All
        </button>
      )}
      <Breadcrumbs {...props} />
    </div>
  )
}

function Breadcrumbs({ shop, path: steps, here, toggleFilter }: StoreFrontHeaderProps) {
  const { navigation, visitedPages } = shop
  // What a store's banner opens may have no name.
  const path = steps.filter(({ title }) => title)
  if (here === undefined && !path.length && !toggleFilter) return null
  return (
    <div class="breadcrumbs">
      <nav aria-label="The way here" tabIndex={-1}>
        <button type="button" onClick={() => inBackground(navigation.goBackHome())}>
          Home
        </button>
        {path.map((step, place) => (
          <button
            key={place}
            type="button"
            aria-current={here === undefined && place === path.length - 1 ? 'page' : undefined}
            onClick={() => inBackground(navigation.goToPath(step))}
          >
            {titleCase(step.title)}
          </button>
        ))}
        {here && (
          <button type="button" aria-current="page" onClick={() => visitedPages.scrollToTop()}>
            {here}
          </button>
        )}
      </nav>
      {toggleFilter && (
        <NamedButton
          label="filter"
          class="pm-icon-button filter"
          icon="fa-sliders"
          iconOnly
          onClick={toggleFilter}
        >
          Filter
        </NamedButton>
      )}
    </div>
  )
}
