/*
 * Runs the phone's search as a modal over the current screen. Typing goes from `SearchBox` through
 * `updateResults` to a `SearchPreview`, which holds the results, the loading state and the failure
 * that `render` and `renderPlaceholder` read. Each opened modal has its own preview, which is
 * reset when the modal goes away. Picking a keyword or a product, or submitting the search, closes
 * the modal and leads to another screen.
 */
import { Component, createRef } from 'preact'
import { cartStore } from '../../../models/cart-store'
import { lazyView } from '../../../pieces/lazy-view'
import { type ModalProps, openModal } from '../../../pieces/modal'
import { NotLoaded } from '../../../pieces/not-loaded'
import { PlaceholderPage } from '../../../pieces/placeholder-page'
import { Skeleton } from '../../../pieces/skeleton'
import { chooseOfferType, getOfferTypes } from '../../../shopper/checkout/offer-types'
import { SearchBox } from '../../../store-front/search/search-box'
import { SearchPreview } from '../../../store-front/search/search-preview'
import { inBackground } from '../../../tools/in-background'
import { currentStore } from '../current-store'
import { productsNavigation } from './products-navigation'

/**
 * Imported on demand, so the suggestions' code isn't loaded with the rest of this module.
 */
const SearchSuggestions = lazyView(
  async () => (await import('../../../store-front/search/search-suggestions')).SearchSuggestions,
)

/** Opens a search box over the current screen. */
export function openSearchPreview() {
  openModal(SearchModal)
}

/** A search box that shows results while the shopper types. */
class SearchModal extends Component<ModalProps> {
  private readonly element = createRef<HTMLDivElement>()
  private readonly preview = new SearchPreview()

  override componentDidMount() {
    // Phones open their keyboard only if the field gets the focus during the tap, so this can't wait.
    this.element.current!.querySelector('input')!.focus()
    // Fetches the code of the suggestions while the shopper is still typing, so the first results
    // needn't wait for it.
    SearchSuggestions.load()
  }

  override componentWillUnmount() {
    this.preview.reset()
  }

  private readonly updateResults = (query: string) => {
    // A query of spaces alone, like "  ", counts as empty: it clears the old results and sends no
    // search.
    if (!query.trim()) return this.preview.reset()
    const { merchant } = currentStore()
    // Read anew for each query, so a retry also uses the current store and cart. A cart without an
    // offer type counts as delivery.
    const offerType = cartStore().getCartContent().offer_type ?? 'delivery'
    const preferredType = chooseOfferType(offerType, getOfferTypes(merchant))
    inBackground(this.preview.search(merchant.id, preferredType, query))
  }

  /** Returns a handler that closes the search and then opens another screen. */
  private closeThen<Args extends unknown[]>(open: (...args: Args) => Promise<unknown>) {
    // Passes the arguments of the click or search on to `open`. The modal is told to hide first,
    // and `open` is called in the same tick without waiting for anything.
    return (...args: Args) => {
      this.props.hide()
      inBackground(open(...args))
    }
  }

  render({ hide }: ModalProps) {
    const navigation = productsNavigation()
    const { preview } = this
    return (
      <div ref={this.element} class="pm-screen search-preview-modal">
        <header class="search-header pm-header-background">
          <h1 class="pm-unseen">Search</h1>
          <SearchBox
            merchantId={currentStore().merchant.id}
            onInputChange={({ query }) => this.updateResults(query)}
            onInputClear={() => preview.reset()}
            onSearch={this.closeThen(({ params }) => navigation.openSearch(undefined, params))}
            onClose={hide}
          />
        </header>
        <div class="pm-content search-finds">
          {preview.results && !preview.isEmpty ? (
            <SearchSuggestions
              preview={preview}
              onKeywordClick={this.closeThen(({ name, params }) =>
                navigation.openProducts(name, params),
              )}
              onProductClick={this.closeThen(product => navigation.openProductPreview(product))}
            />
          ) : (
            this.renderPlaceholder()
          )}
        </div>
      </div>
    )
  }

  /**
   * Called if there are no results or they are empty. Results that the preview still holds
   * therefore stay visible even while `isLoading` is true. Loading is checked before the failure,
   * so a retry can show the skeleton instead of an old message.
   */
  private renderPlaceholder() {
    const { isLoading, isEmpty, failure, searchedText } = this.preview
    if (isLoading)
      return (
        <div class="app-products">
          <Skeleton lines={['40%', '55%', '85%', '70%', '80%']} />
        </div>
      )
    if (failure)
      return (
        <NotLoaded
          title="The search didn’t work"
          reason={failure}
          onRetry={() => this.updateResults(searchedText)}
        />
      )
    const title = isEmpty ? 'No matching products :(' : 'What can we get for you?'
    return <PlaceholderPage icon="fa-search" title={title} />
  }
}
