import { Component } from 'preact'
import type { ProductRecord } from '../../client/records/product'
import { inBackground } from '../../tools/in-background'
import { Markup } from '../../view/markup'
import { runLater } from '../../view/run-later'
import { DropDownList } from '../drop-down-list'
import { PreviewResults } from './preview-results'
import { SearchBox } from './search-box'
import { type PreviewKeyword, SearchPreview } from './search-preview'

interface StoreFrontSearchProps {
  merchantId: string
  /** What is searched for already, as the address carries it. */
  query?: string
  storeUrl?: string
  /** Keeps what is typed, for a page that is built anew while the shopper types. */
  onTyped?(text: string): void
  onSearch(search: { params: { text: string } }): void
  onInputClear(): void
  onProductClick(product: ProductRecord): void
  onKeywordClick(keyword: PreviewKeyword): void
}

const SLOW = 300

/** The store's search: while the shopper types, the first finds are listed below the field. */
export class StoreFrontSearch extends Component<StoreFrontSearchProps> {
  private readonly preview = new SearchPreview()
  private isOpen = false
  /** A sign for each short wait would flicker beside what is typed. */
  private isSlow = false

  override componentWillUnmount() {
    this.preview.reset()
  }

  private readonly look = async (query: string) => {
    this.props.onTyped?.(query.trim() && query)
    if (!query.trim()) return this.close()
    this.isSlow = false
    const stop = runLater(SLOW, () => {
      this.isSlow = true
    })
    await this.preview.search(this.props.merchantId, 'delivery', query)
    stop()
    if (this.preview.text === query) this.isOpen = !this.preview.isEmpty
  }

  private readonly close = () => {
    this.isOpen = false
    this.preview.reset()
  }

  /** Whatever is chosen leads away from the list. */
  private leaving<Given extends unknown[]>(go: (...given: Given) => void) {
    return (...given: Given) => {
      this.close()
      go(...given)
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
          onInputChange={({ query }) => inBackground(this.look(query))}
          onSearch={this.leaving(props.onSearch)}
          onInputClear={this.leaving(props.onInputClear)}
        />
        {/* The list comes without a word to those who don't see it. */}
        <span class="pm-unseen" role="status">
          {this.isOpen && !preview.failure && `${preview.count} suggestions below`}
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
                  onClick={() => inBackground(this.look(preview.text))}
                >
                  Try again
                </button>
              </div>
            )}
            <PreviewResults
              preview={preview}
              storeUrl={props.storeUrl}
              onKeywordClick={this.leaving(props.onKeywordClick)}
              onProductClick={this.leaving(props.onProductClick)}
            />
          </DropDownList>
        )}
      </div>
    )
  }
}
