import type { NavPathEntry } from '../bridge/store-site-url'
import type { SearchParams } from '../client/records/search'
import { FixedAriaLabelButton } from '../pieces/fixed-aria-label-button'
import { titleCase } from '../tools/capitalize'
import { inBackground } from '../tools/in-background'
import { StoreFrontSearch } from './search/store-front-search'
import type { StoreFrontWidgetController } from './store-front-widget-controller'

interface StoreFrontHeaderProps {
  controller: StoreFrontWidgetController
  merchantId: string
  breadcrumbs: readonly NavPathEntry[]
  /** The current page's title, if `breadcrumbs` lacks it. Empty while a product's name is loading. */
  lastBreadcrumb?: string
  /** The text of the current search. */
  query?: string
  onTyped?(text: string): void
  showExploreAll?: boolean
  toggleFilter?(): void
}

/** The top of each page: the search box and the breadcrumbs. */
export function StoreFrontHeader(props: StoreFrontHeaderProps) {
  const { controller, merchantId, query, onTyped, showExploreAll } = props
  /** Opens a search, with `title` as its only breadcrumb. */
  const search = (params: SearchParams, title: string, text?: string) =>
    inBackground(
      controller.navigation.navigateToSearch(params, text, [{ title, query: { ...params } }]),
    )
  const showAll = () => inBackground(controller.navigation.exploreAll())
  return (
    <div class="store-front-header">
      {controller.getWidgetParam('show_search_box') && (
        <StoreFrontSearch
          merchantId={merchantId}
          query={query}
          storeUrl={controller.getWidgetParam('store_front_url')}
          onTyped={onTyped}
          onSearch={({ params }) => search(params, params.text, params.text)}
          onInputClear={showAll}
          onKeywordClick={({ name, params }) => search(params, name, name)}
          onProductClick={product => controller.openProduct(product)}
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

function Breadcrumbs({
  controller,
  breadcrumbs,
  lastBreadcrumb,
  toggleFilter,
}: StoreFrontHeaderProps) {
  const { navigation, visitedPages } = controller
  // A page that a banner has opened may have no title, and then gets no breadcrumb.
  const titledBreadcrumbs = breadcrumbs.filter(({ title }) => title)
  if (lastBreadcrumb === undefined && !titledBreadcrumbs.length && !toggleFilter) return null
  return (
    // On a phone, a product's page opens at its breadcrumbs, so that its cart button is in view.
    <div class="breadcrumbs" data-start={lastBreadcrumb === undefined ? undefined : ''}>
      <nav aria-label="The way here" tabIndex={-1}>
        <button type="button" onClick={() => inBackground(navigation.goBackHome())}>
          Home
        </button>
        {titledBreadcrumbs.map((step, index) => (
          <button
            key={index}
            type="button"
            aria-current={
              lastBreadcrumb === undefined && index === titledBreadcrumbs.length - 1
                ? 'page'
                : undefined
            }
            onClick={() => inBackground(navigation.goToPath(step))}
          >
            {titleCase(step.title)}
          </button>
        ))}
        {lastBreadcrumb && (
          <button type="button" aria-current="page" onClick={() => visitedPages.scrollToTop()}>
            {lastBreadcrumb}
          </button>
        )}
      </nav>
      {toggleFilter && (
        <FixedAriaLabelButton
          fixedAriaLabel="filter"
          class="pm-icon-button filter"
          icon="fa-sliders"
          iconOnly
          onClick={toggleFilter}
        >
          Filter
        </FixedAriaLabelButton>
      )}
    </div>
  )
}
