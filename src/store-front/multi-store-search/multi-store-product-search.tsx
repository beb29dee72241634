/*
 * Searches several stores with one request and shows the answer as a row of products for each
 * store. The search box only reports its text; whoever renders it passes that text on as the query
 * of the results. A changed query starts a new search, and an answer counts only while its search
 * is the latest one. What shows follows from three things: the query, the failure and the rows.
 */
import { Component } from 'preact'
import { dataOrThrow } from '../../client/data-or-throw'
import { failureText } from '../../client/failure-text'
import { orvix } from '../../client/orvix'
import type { ContainerRecord } from '../../client/records/container'
import { productOf } from '../../client/records/product'
import { NotLoaded } from '../../pieces/not-loaded'
import { PlaceholderPage } from '../../pieces/placeholder-page'
import { Skeleton } from '../../pieces/skeleton'
import { ContainerView } from '../../products/containers/container-view'
import { LatestOnly } from '../../tools/latest-only'
import { SearchBox } from '../search/search-box'
import { createStoreRows } from './create-store-rows'

interface SearchBoxProps {
  query: string
  onQuery(text: string): void
}

/** The search box of a phone app that has several stores. */
export function MultiStoreProductSearchBox({ query, onQuery }: SearchBoxProps) {
  return (
    <SearchBox
      merchantId="blank"
      searchInput={query}
      onInputChange={({ query: text }) => onQuery(text)}
      onSearch={({ params }) => onQuery(params.text)}
      onInputClear={() => onQuery('')}
    />
  )
}

interface ResultsProps {
  merchantIds: string[]
  query: string
}

/**
 * Limits the one request for all stores, before its products are split into rows. A product that
 * two stores sell takes one of the five places but shows in two rows.
 */
const MAX_PRODUCTS_OF_ALL_STORES = 5

/** The results of a search in all stores of a phone app: a row of products for each store. */
export class MultiStoreProductSearchResults extends Component<ResultsProps> {
  private readonly latestSearch = new LatestOnly()
  /**
   * The query of the last started search, set before the request, so that updates during loading
   * don't start the same search again.
   */
  private searchedText = ''
  private storeRows?: ContainerRecord
  private failure?: string

  override componentDidMount() {
    void this.search()
  }

  override componentDidUpdate() {
    if (this.props.query !== this.searchedText) void this.search()
  }

  override componentWillUnmount() {
    // An answer that arrives after this fails the isLatest check and is dropped.
    this.latestSearch.ignorePending()
  }

  private readonly search = async () => {
    const { merchantIds, query } = this.props
    // Comes before the check for an empty query, so that clearing the box also makes a pending
    // answer outdated.
    const isLatest = this.latestSearch.start()
    this.searchedText = query
    // Without old rows and an old failure, render shows the skeleton until the answer is there.
    this.storeRows = undefined
    this.failure = undefined
    if (!query) return
    try {
      const request = orvix().merchants.merchantsSearch(merchantIds, { text: query })
      const answer = await dataOrThrow(request.limit(MAX_PRODUCTS_OF_ALL_STORES).on())
      if (isLatest())
        this.storeRows = createStoreRows((answer?.products ?? []).map(productOf), query)
    } catch (failure) {
      if (isLatest()) this.failure = failureText(failure)
    }
  }

  render({ query }: ResultsProps) {
    const { storeRows, failure } = this
    if (!query) return <PlaceholderPage icon="fa-search" title="What can we get for you?" />
    if (failure)
      return <NotLoaded title="The products didn’t load" reason={failure} onRetry={this.search} />
    if (!storeRows) return <Skeleton picture lines={['40%', '85%']} />
    // Rows exist but are empty if nothing was found, or if no found product names a store. This
    // differs from undefined rows, which mean that the search is still running.
    if (!storeRows.containers?.length)
      return <PlaceholderPage icon="fa-search" title="No matching products :(" />
    return (
      <div class="product-search-results">
        <ContainerView container={storeRows} />
      </div>
    )
  }
}
