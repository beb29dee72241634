import { Component } from 'preact'
import type { ProductRecord } from '../../client/records/product'
import { inBackground } from '../../tools/in-background'
import { Markup } from '../../view/markup'
import { runLater } from '../../view/run-later'
import { DropDownList } from '../drop-down-list'
import { SearchBox } from './search-box'
import { type PreviewKeyword, SearchPreview } from './search-preview'
import { SearchSuggestions } from './search-suggestions'

interface StoreFrontSearchProps {
  merchantId: string
  /** The text of the current search. */
  query?: string
  storeUrl?: string
  /** The page keeps the typed text, because a change of the filter opens a page with a new search box. */
  onTyped?(text: string): void
  onSearch(search: { params: { text: string } }): void
  onInputClear(): void
  onProductClick(product: ProductRecord): void
  onKeywordClick(keyword: PreviewKeyword): void
}

const SPINNER_DELAY_MS = 300

/** The store's search box. While the shopper types, the first results are listed below it. */
export class StoreFrontSearch extends Component<StoreFrontSearchProps> {
  private readonly preview = new SearchPreview()
  private isOpen = false
  /** Whether the answer takes long enough for a spinner. A spinner after each letter would flicker. */
  private isSlow = false

  override componentWillUnmount() {
    this.preview.reset()
  }

  private readonly loadPreview = async (query: string) => {
    this.props.onTyped?.(query.trim() && query)
    if (!query.trim()) return this.close()
    this.isSlow = false
    const cancelSpinner = runLater(SPINNER_DELAY_MS, () => {
      this.isSlow = true
    })
    await this.preview.search(this.props.merchantId, 'delivery', query)
    cancelSpinner()
    if (this.preview.searchedText === query) this.isOpen = !this.preview.isEmpty
  }

  private readonly close = () => {
    this.isOpen = false
    this.preview.reset()
  }

  /** Returns a handler that closes the list of results first. */
  private closeListAnd<Given extends unknown[]>(handler: (...given: Given) => void) {
    return (...given: Given) => {
      this.close()
      handler(...given)
    }
  }

  render(props: StoreFrontSearchProps) {
    const { preview } = this
    return (
      <div class="store-front-search">
        <SearchBox
          merchantId={props.merchantId}
          searchInput={props.query}
          searchFinished={!(preview.isLoading && this.isSlow)}
          onInputChange={({ query }) => inBackground(this.loadPreview(query))}
          onSearch={this.closeListAnd(props.onSearch)}
          onInputClear={this.closeListAnd(props.onInputClear)}
        />
        {/* For screen readers, which don't announce the list itself. */}
        <span class="pm-unseen" role="status">
          {this.isOpen && !preview.failure && `${preview.resultCount} suggestions below`}
        </span>
        {this.isOpen && (
          <DropDownList
            class="search-results pm-drop"
            onClose={() => {
              this.isOpen = false
            }}
          >
            {preview.failure && (
              <div class="search-note" role="alert">
                <p>
                  <Markup text={preview.failure} />
                </p>
                <button
                  type="button"
                  class="button-pellmora-outline"
                  onClick={() => inBackground(this.loadPreview(preview.searchedText))}
                >
                  Try again
                </button>
              </div>
            )}
            <SearchSuggestions
              preview={preview}
              storeUrl={props.storeUrl}
              onKeywordClick={this.closeListAnd(props.onKeywordClick)}
              onProductClick={this.closeListAnd(props.onProductClick)}
            />
          </DropDownList>
        )}
      </div>
    )
  }
}
