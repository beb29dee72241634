import { Component, createRef } from 'preact'
import { cartStore } from '../../../models/cart-store'
import { type ModalProps, openModal } from '../../../pieces/modal'
import { NotLoaded } from '../../../pieces/not-loaded'
import { PlaceholderPage } from '../../../pieces/placeholder-page'
import { Skeleton } from '../../../pieces/skeleton'
import { offerTypesOf, preferredOfferType } from '../../../shopper/checkout/offer-types'
import { PreviewResults } from '../../../store-front/search/preview-results'
import { SearchBox } from '../../../store-front/search/search-box'
import { SearchPreview } from '../../../store-front/search/search-preview'
import { inBackground } from '../../../tools/in-background'
import { currentStore } from '../store-in-app'
import { productsNavigation } from './products-navigation'

export function openSearchPreview() {
  openModal(SearchModal)
}

/** Finds while she types. Whatever is chosen closes it and leads there. */
class SearchModal extends Component<ModalProps> {
  private readonly element = createRef<HTMLDivElement>()
  private readonly preview = new SearchPreview()

  /** Within the tap itself, or phones keep their keyboard down. */
  override componentDidMount() {
    this.element.current!.querySelector('input')!.focus()
  }

  override componentWillUnmount() {
    this.preview.reset()
  }

  private readonly look = (query: string) => {
    if (!query.trim()) return this.preview.reset()
    const { merchant } = currentStore()
    const wanted = cartStore().getCartContent().offer_type ?? 'delivery'
    const type = preferredOfferType(wanted, offerTypesOf(merchant))
    inBackground(this.preview.search(merchant.id, type, query))
  }

  /** Whatever is chosen leads away from here. */
  private leaving<Given extends unknown[]>(go: (...given: Given) => Promise<unknown>) {
    return (...given: Given) => {
      this.props.hide()
      inBackground(go(...given))
    }
  }

  render({ hide }: ModalProps) {
    const shop = productsNavigation()
    const { preview } = this
    return (
      <div ref={this.element} class="pm-screen search-preview-modal">
        <header class="search-header pm-header-background">
          <h1 class="pm-unseen">Search</h1>
          <SearchBox
            merchantId={currentStore().merchant.id}
            onInputChange={({ query }) => this.look(query)}
            onInputClear={() => preview.reset()}
            onSearch={this.leaving(({ params }) => shop.openSearch(undefined, params))}
            onClose={hide}
          />
        </header>
        <div class="pm-content search-finds">
          {preview.results && !preview.isEmpty ? (
            <PreviewResults
              preview={preview}
              onKeywordClick={this.leaving(({ name, params }) => shop.openProducts(name, params))}
              onProductClick={this.leaving(product => shop.openProductPreview(product))}
            />
          ) : (
            this.inTheirPlace()
          )}
        </div>
      </div>
    )
  }

  private inTheirPlace() {
    const { isLoading, isEmpty, failure, text } = this.preview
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
          onRetry={() => this.look(text)}
        />
      )
    const title = isEmpty ? 'No matching products :(' : 'What can we get for you?'
    return <PlaceholderPage icon="fa-search" title={title} />
  }
}
