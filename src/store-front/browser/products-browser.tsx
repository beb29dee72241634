import { Component, createRef, Fragment } from 'preact'
import type { ProductRecord } from '../../client/records/product'
import type { BrandRecord, SearchParams } from '../../client/records/search'
import { ListEnd } from '../../pieces/list-end'
import { PlaceholderPage } from '../../pieces/placeholder-page'
import { Skeleton } from '../../pieces/skeleton'
import { ProductRow } from '../../products/product-row'
import { ProductTile } from '../../products/product-tile'
import { safeUrl } from '../../tools/safe-url'
import { Markup } from '../../view/markup'
import type { ProductListLayout } from '../navigation'
import { ScrollMemory } from '../scroll-memory'
import { PAGE_SIZE, type ProductList, productListCache } from './product-list'
import { PromoBanners } from './promo-banners'

export interface ProductsBrowserProps {
  /** The store in which products are searched. Without a store, the list is empty. */
  merchantId?: string
  /** The search whose products are listed. */
  queryParams: SearchParams
  itemStyle: ProductListLayout
  /** The URL of the merchant's page with the store front. The products' links open that page. */
  storeUrl?: string
  /** A text above the list, as markup, like a store's introduction to these products. */
  sectionText?: string
  /** Identifies an entry of the browser's history. A shopper who goes back to it finds the same list. */
  historyEntry?: unknown
  /** Whether further products load by scrolling, or by the buttons "Back" and "Next". */
  paging?: 'endless' | 'buttons'
  /** Opens the page of results that begins after `skip` products. */
  onPageChange?(skip: number): void
  /** Called by the button "Explore All", which shows if nothing was found. */
  onShowAll?(): void
  /** Whether "No more products" shows below the last product. */
  showNoMoreProducts?: boolean
  /** How many products there are between two banners. */
  bannersAmount?: number
}

/** List of the products that a search has found in a store. */
export class ProductsBrowser extends Component<ProductsBrowserProps> {
  private readonly element = createRef<HTMLDivElement>()
  private list?: ProductList
  /** The history entry to which `list` belongs. */
  private historyEntry: unknown
  private scrollMemory?: ScrollMemory

  override componentWillMount() {
    this.loadList()
  }

  override componentDidMount() {
    this.scrollMemory = new ScrollMemory(this.element.current!, () => this.list)
  }

  override componentDidUpdate() {
    const { merchantId = '', queryParams, historyEntry } = this.props
    const isListCurrent = this.list ? this.list.isSameSearch(merchantId, queryParams) : !merchantId
    if (isListCurrent && historyEntry === this.historyEntry) return
    this.loadList()
    this.forceUpdate(() => this.scrollMemory?.restore())
  }

  override componentWillUnmount() {
    this.scrollMemory?.stop()
  }

  private readonly loadList = () => {
    const { merchantId, queryParams, historyEntry } = this.props
    this.historyEntry = historyEntry
    this.list = merchantId
      ? productListCache().getList(historyEntry, merchantId, queryParams)
      : undefined
  }

  render({ sectionText, itemStyle }: ProductsBrowserProps) {
    const { list } = this
    const isLoading =
      list?.productsScroller.isCallInProgress() && !list.productsScroller.hasResults()
    return (
      <div ref={this.element} class="products-browser">
        {sectionText && <Markup class="section-text" text={sectionText} />}
        {list?.brand && <BrandHead brand={list.brand} />}
        <div class={`products-${itemStyle}`} aria-busy={isLoading}>
          {isLoading
            ? Array.from({ length: 6 }, () => (
                <Skeleton picture={itemStyle === 'tile'} lines={['40%', '85%']} />
              ))
            : list?.productsScroller
                .getResults()
                .map((product, index) => this.renderItem(product, index))}
        </div>
        {!isLoading && this.renderEnd(list)}
      </div>
    )
  }

  private renderItem(product: ProductRecord, index: number) {
    const { itemStyle, storeUrl, merchantId, bannersAmount } = this.props
    const list = this.list!
    const bannerIndex = list.bannerIndexAfter(index, bannersAmount)
    return (
      <Fragment key={`${index} ${product.id}`}>
        {itemStyle === 'tile' && <ProductTile product={product} storeUrl={storeUrl} />}
        {itemStyle === 'list' && <ProductRow product={product} storeUrl={storeUrl} />}
        {bannerIndex !== undefined && (
          <div class="promo-banners">
            <PromoBanners banners={list.banners} firstIndex={bannerIndex} merchantId={merchantId} />
          </div>
        )}
      </Fragment>
    )
  }

  /** Draws what follows the last product, or a message if there are no products. */
  private renderEnd(list?: ProductList) {
    const { paging = 'endless', showNoMoreProducts, onShowAll } = this.props
    const hasResults = list?.productsScroller.hasResults()
    return (
      <>
        {list?.hasFailed && (
          <PlaceholderPage
            icon="fa-wifi"
            title="The products didn’t load"
            subTitle="Your connection may be weak. Nothing in your cart is lost."
            buttonText="Try again"
            onButtonClick={this.loadList}
          />
        )}
        {!hasResults && !list?.hasFailed && (
          <PlaceholderPage
            icon="fa-th-list"
            title="No products to show"
            buttonText="Explore All"
            onButtonClick={onShowAll}
          />
        )}
        {hasResults && paging === 'endless' && <ListEnd list={list!.productsScroller} />}
        {hasResults && showNoMoreProducts && !list!.productsScroller.hasMoreResults() && (
          <p class="no-more-products pm-note">No more products</p>
        )}
        {list && paging === 'buttons' && this.renderPageButtons(list)}
      </>
    )
  }

  private renderPageButtons(list: ProductList) {
    const { queryParams, onPageChange } = this.props
    const skip = Number(queryParams.skip) || 0
    const hasNext = list.productsScroller.hasMoreResults() && !list.hasFailed
    return (
      <div class="back-next">
        {skip > 0 && (
          <button
            type="button"
            class="button-stable"
            onClick={() => onPageChange?.(Math.max(0, skip - PAGE_SIZE))}
          >
            <i class="fa fa-arrow-left fa-small" />
            Back
          </button>
        )}
        {hasNext && (
          <button
            type="button"
            class="button-pellmora-outline"
            onClick={() => onPageChange?.(skip + PAGE_SIZE)}
          >
            Next
            <i class="fa fa-arrow-right fa-small" />
          </button>
        )}
      </div>
    )
  }
}

function BrandHead({ brand }: { brand: BrandRecord }) {
  const { name, logo_image_url, description } = brand
  return (
    <header class="brand-head">
      {logo_image_url && <img src={safeUrl(logo_image_url)} alt="" />}
      {name && (
        <h2>
          <small class="pm-note">Brand</small> {name}
        </h2>
      )}
      <Markup text={description} />
    </header>
  )
}
