import { Component, createRef } from 'preact'
import { failureText } from '../../client/failure-text'
import { productOptions } from '../../models/option-texts'
import { ProductImage } from '../../pieces/product-image'
import { ProductPrice } from '../../pieces/product-price'
import { LatestOnly } from '../../tools/latest-only'
import { safeUrl } from '../../tools/safe-url'
import { runLater } from '../../view/run-later'
import { backendApi } from '../services/backend-api'
import { cart } from '../services/cart'
import { type PreviewRow, toPreviewRows } from './search-preview'

interface SearchBoxProps {
  /** The id of a store, or several ids with commas between them. */
  merchantId?: string
  /** The URL of the site's shop. */
  shopPage?: string
}

const TYPING_PAUSE_MS = 100
/** When the field loses the focus, the results stay open for this time, so that a click can reach them. */
const CLOSE_DELAY_MS = 300

/** The results for a text, or why there are none. */
interface SearchAnswer {
  rows?: PreviewRow[]
  failure?: string
}

/** A search field that shows results while the shopper types. Each result is a link to the site's shop. */
export class SearchBox extends Component<SearchBoxProps> {
  private readonly box = createRef<HTMLFormElement>()
  private typedText = ''
  /** The text for which results show or load. Empty while the list is closed. */
  private searchedText = ''
  private shownAnswer: SearchAnswer = {}
  /** An answer that has arrived, but doesn't show yet. */
  private newAnswer?: SearchAnswer
  private isLoading = false
  private readonly latestRequest = new LatestOnly()
  private lastPropsAsJson = ''
  private cancelSearch = () => {}
  private cancelClose = () => {}

  override componentWillUnmount() {
    this.cancelSearch()
    this.cancelClose()
  }

  /** If the page sets another store while results show, loads the results for this store. */
  override componentDidUpdate() {
    if (this.searchedText && this.lastPropsAsJson !== this.propsAsJson)
      void this.lookUp(this.searchedText)
  }

  private get propsAsJson(): string {
    const { merchantId, shopPage } = this.props
    return JSON.stringify([merchantId, shopPage])
  }

  private onType(text: string) {
    this.typedText = text
    this.cancelSearch()
    this.cancelSearch = runLater(TYPING_PAUSE_MS, () => this.lookUp(text))
    if (!text) this.close()
  }

  private close() {
    this.cancelSearch()
    this.latestRequest.ignorePending()
    this.searchedText = ''
    this.shownAnswer = {}
    this.newAnswer = undefined
  }

  /** Loads the results for a text. The old results stay on the screen until the new ones have loaded. */
  private async lookUp(text: string) {
    if (!text) return this.close()
    this.searchedText = text
    this.lastPropsAsJson = this.propsAsJson
    this.isLoading = true
    const isLatest = this.latestRequest.start()
    const answer = await this.fetchAnswer(text)
    if (!isLatest()) return
    this.newAnswer = answer
    this.showNewAnswer()
  }

  private async fetchAnswer(text: string): Promise<SearchAnswer> {
    try {
      const { merchantId = '', shopPage = '' } = this.props
      const answer = await backendApi.getSearchPreview(merchantId, text)
      return { rows: toPreviewRows(shopPage, answer ?? {}) }
    } catch (reason) {
      return { failure: failureText(reason) }
    }
  }

  /** Shows the new results, unless an old result has the focus: replacing it would lose the focus. */
  private showNewAnswer() {
    if (!this.newAnswer || this.box.current?.querySelector('.search-results :focus')) return
    this.shownAnswer = this.newAnswer
    this.newAnswer = undefined
    this.isLoading = false
  }

  /** Opens the site's shop, with all products for the typed text. */
  private searchInShop() {
    const { shopPage = '' } = this.props
    const text = this.typedText
    this.typedText = ''
    this.close()
    const address = safeUrl(`${shopPage.replace(/\/$/, '')}/?pm-query=${encodeURIComponent(text)}`)
    if (address) location.assign(address)
  }

  private onKey(event: KeyboardEvent) {
    if (event.key === 'Escape') {
      const field = this.box.current?.querySelector('input')
      if (document.activeElement === field) this.typedText = ''
      else field?.focus()
      this.close()
    }
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
    if (!step) return
    const rows = [...(this.box.current?.querySelectorAll<HTMLElement>('a.search-result') ?? [])]
    if (!rows.length) return
    event.preventDefault()
    const here = rows.indexOf(document.activeElement as HTMLElement)
    const next = here < 0 && step < 0 ? rows.length - 1 : here + step
    rows[(next + rows.length) % rows.length]?.focus()
  }

  render() {
    const { rows } = this.shownAnswer
    return (
      <form
        ref={this.box}
        class="search-box"
        onSubmit={event => {
          event.preventDefault()
          this.searchInShop()
        }}
        onKeyDown={event => this.onKey(event)}
        onFocusIn={() => {
          this.cancelClose()
          this.showNewAnswer()
        }}
        onFocusOut={() => {
          this.cancelClose = runLater(CLOSE_DELAY_MS, () => this.close())
        }}
      >
        <i class="fa fa-search" />
        <input
          class="pm-input"
          type="search"
          aria-label="Search"
          placeholder="Search something..."
          autocomplete="off"
          enterkeyhint="search"
          value={this.typedText}
          onInput={event => this.onType(event.currentTarget.value)}
        />
        {this.searchedText && (
          <div class="search-results pm-drop" aria-live="polite">
            {rows ? rows.map(row => <Row row={row} />) : this.renderNoteOrSkeleton()}
            {rows && !rows.length && <p class="search-note">Couldn't find anything</p>}
          </div>
        )}
      </form>
    )
  }

  private renderNoteOrSkeleton() {
    const { failure } = this.shownAnswer
    if (failure) return <p class="search-note">{failure}</p>
    return this.isLoading && [1, 2, 3, 4].map(() => <div class="pm-skeleton search-waiting" />)
  }
}

function Row({ row }: { row: PreviewRow }) {
  return (
    <div class="search-result-line">
      <a class={`search-result search-result-type-${row.type}`} href={safeUrl(row.url)}>
        {row.type === 'product' && <ProductRow {...row} />}
        {row.type === 'brand' && <BrandRow {...row} />}
        {row.type === 'keyword' && (
          <>
            <i class="fa fa-search fa-small" />
            {row.name}
          </>
        )}
      </a>
      {row.type === 'product' && row.tags.length > 0 && (
        <span class="search-tags">
          {row.tags.map(({ name, url }) => (
            <a key={name} href={safeUrl(url)} tabIndex={-1}>
              {name}
            </a>
          ))}
        </span>
      )}
    </div>
  )
}

function ProductRow({ product }: Extract<PreviewRow, { type: 'product' }>) {
  return (
    <>
      <span class={`pm-stage ${cart().isOutOfStock(product) ? 'sold-out' : ''}`}>
        <ProductImage product={product} hasNameBeside />
      </span>
      <span class="name">{product.name}</span>
      <span class="search-price">
        <ProductPrice product={product} />
        <span class="pm-note">{productOptions(product, true)}</span>
      </span>
    </>
  )
}

function BrandRow({ brand }: Extract<PreviewRow, { type: 'brand' }>) {
  const { name, description, logo_image_url, number_of_products_for_merchant } = brand
  return (
    <>
      {logo_image_url && <img src={safeUrl(logo_image_url)} alt="Brand logo" />}
      <span>
        <span class="pm-note">Brand</span> {name}
        {description && <span class="pm-note">{description}</span>}
        {Boolean(number_of_products_for_merchant) && (
          <b>{number_of_products_for_merchant} products</b>
        )}
      </span>
    </>
  )
}
