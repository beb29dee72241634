import { Component } from 'preact'
import { setPageTitle } from '../bridge/page/document-head'
import type { NavPathEntry } from '../bridge/store-site-url'
import type { SearchParams } from '../client/records/search'
import { titleCase } from '../tools/capitalize'
import { inBackground } from '../tools/in-background'
import { sameContent } from '../tools/same-content'
import { toText } from '../tools/to-text'
import { StoreProductsBrowsing } from './browser/store-products-browsing'
import { isFilterOpen } from './filter/filter-overlay'
import { FilterPanel, filterCoversPage } from './filter/filter-panel'
import type { FilterChange } from './filter/product-filter-service'
import { type ProductListLayout, parseSearchJson, readBreadcrumbs } from './navigation'
import { StoreFrontHeader } from './store-front-header'
import type { StoreFrontWidgetController } from './store-front-widget-controller'

interface SearchPageProps {
  controller: StoreFrontWidgetController
  merchant_id: string
  /** The whole search, with its filters, as JSON. */
  query_params?: string
  /** The searched text, which the search box shows. */
  query?: string
  /** The breadcrumbs, as JSON. */
  nav_path?: string
  section_text?: string
  style?: ProductListLayout
}

/** The products that a search has found in a store, with a filter, sorting and pages. */
export class SearchPage extends Component<SearchPageProps> {
  private readonly breadcrumbs = readBreadcrumbs(this.props.nav_path)
  private readonly search = parseSearchJson(this.props.query_params)
  /** This page's history entry. It keeps the text above the list, which isn't part of the URL. */
  private readonly historyEntry = this.props.controller.visitedPages.currentEntry
  private readonly sectionText =
    this.props.section_text ?? (this.historyEntry.savedContent as string | undefined)
  /** The text that was searched. A link on a merchant's page has it only in `query_params`. */
  private readonly searchedText = toText(this.props.query ?? this.search.text) || undefined
  /** The text that is in the search box now. */
  private typedText = this.searchedText
  private isFilterShown = isFilterOpen()

  override componentWillMount() {
    this.historyEntry.savedContent = this.sectionText
    const titles = this.breadcrumbs.map(({ title }) => titleCase(title)).join(' > ')
    setPageTitle(titles || this.props.controller.siteTitle)
  }

  private readonly toggleFilter = () => {
    this.isFilterShown = !this.isFilterShown
  }

  private readonly openSearch = (search: SearchParams, change?: FilterChange) => {
    const { navigation } = this.props.controller
    const isAllCleared =
      change?.type === 'filter-cleared' && sameContent(search, { text: search.text })
    // If only the searched text is left, "Clear All" removes the text, too, and shows all products.
    if (isAllCleared) inBackground(navigation.exploreAll())
    else
      inBackground(
        navigation.navigateToSearch(
          search,
          this.typedText,
          breadcrumbsAfterFilterChange(this.breadcrumbs, search, change),
        ),
      )
  }

  /** `skip` is left out, because the sorted list starts at its first page. */
  private readonly sortProducts = (order: string) => {
    const { skip: _, ...search } = this.search
    this.openSearch({ ...search, order })
  }

  render({ controller, merchant_id, style }: SearchPageProps) {
    const searchProps = {
      merchantId: merchant_id,
      queryParams: this.search,
      storeUrl: controller.getWidgetParam('store_front_url'),
    }
    return (
      <div class="search-page">
        <h1 class="pm-unseen">{titleCase(this.breadcrumbs.at(-1)?.title) || 'Products'}</h1>
        <StoreFrontHeader
          controller={controller}
          breadcrumbs={this.breadcrumbs}
          merchantId={merchant_id}
          query={this.searchedText}
          onTyped={text => {
            this.typedText = text
          }}
          toggleFilter={this.toggleFilter}
        />
        {(this.isFilterShown || !filterCoversPage()) && (
          <div id="product-filter-desktop-container">
            <FilterPanel
              {...searchProps}
              onParamsChanged={this.openSearch}
              toggleFilter={this.toggleFilter}
            />
          </div>
        )}
        <div id="product-browser-container">
          <h2 class="pm-unseen">Products</h2>
          <StoreProductsBrowsing
            {...searchProps}
            historyEntry={this.historyEntry}
            sectionText={this.sectionText}
            itemStyle={style}
            onStyleChange={chosen => controller.router.updateParams({ style: chosen })}
            onSortParamChange={this.sortProducts}
            onPageChange={skip => this.openSearch({ ...this.search, skip })}
            onShowAll={() => inBackground(controller.navigation.exploreAll())}
          />
        </div>
      </div>
    )
  }
}

/** Each ticked value of the filter has a breadcrumb. */
export function breadcrumbsAfterFilterChange(
  breadcrumbs: readonly NavPathEntry[],
  query: SearchParams,
  { type, id, title }: Partial<FilterChange> = {},
): NavPathEntry[] {
  if (type === 'filter-cleared') return breadcrumbs.filter(({ filter }) => !filter)
  const others = id === undefined ? [...breadcrumbs] : breadcrumbs.filter(step => step.id !== id)
  return type === 'filter-added' ? [...others, { title, query, id, filter: true }] : others
}
