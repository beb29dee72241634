import { orvix } from '../../client/orvix'
import { runLater } from '../../view/run-later'

/** What the search field needs from the page around it. */
export interface SearchFieldHost {
  /** The store whose products are suggested. "blank" if it can be any store. */
  merchantId?: string
  /** Called when the shopper has stopped typing for a moment, or has accepted a suggestion. */
  onInputChange?(input: { merchant_id?: string; query: string }): void
  onSearch(search: { params: { text: string } }): void
  onInputClear(): void
}

/** In ms: from the last letter until a suggestion is requested. */
const SUGGESTION_DELAY_MS = 50
/** In ms: from the request for a suggestion until the page gets the text, by `onInputChange`. */
const SEND_TO_PAGE_DELAY_MS = 200

/**
 * What the shopper has typed into a search field, and a suggestion that completes the text: after "bar",
 * "bera" makes "barbera".
 */
export class SearchFieldState {
  text = ''
  /**
   * The text that the page around the search field got last. The page passes this text back to the field,
   * when the shopper may already have typed more. So the field ignores it.
   */
  lastTextSentToPage = ''
  /** After the typed text "bar" (`term`), the suggestion "bera" (`rest`). */
  private lastSuggestion = { term: '', rest: '' }
  private cancelSuggestion = () => {}
  private cancelSending = () => {}

  constructor(private readonly host: () => SearchFieldHost) {}

  /** The letters that would complete the current text. */
  get suggestion(): string {
    return this.text && this.lastSuggestion.term === this.text ? this.lastSuggestion.rest : ''
  }

  onType(text: string) {
    this.text = text
    this.cancelSuggestion()
    this.cancelSuggestion = runLater(SUGGESTION_DELAY_MS, () => {
      // A space at the end changes neither the suggestion nor the results.
      if (this.text.endsWith(' ')) return
      void this.loadSuggestion()
      this.cancelSending()
      this.cancelSending = runLater(SEND_TO_PAGE_DELAY_MS, () => this.sendTextToPage())
    })
  }

  acceptSuggestion() {
    this.text += this.suggestion
    this.cancelPending()
    this.sendTextToPage()
  }

  search() {
    if (!this.text) return this.clear()
    this.cancelPending()
    this.lastSuggestion.term = ''
    this.lastTextSentToPage = this.text
    this.host().onSearch({ params: { text: this.text } })
  }

  clear() {
    this.cancelPending()
    this.text = ''
    this.lastTextSentToPage = ''
    this.host().onInputClear()
  }

  /** Cancels the next request for a suggestion, and the next call of `onInputChange`. */
  cancelPending() {
    this.cancelSuggestion()
    this.cancelSending()
  }

  private sendTextToPage() {
    const { merchantId, onInputChange } = this.host()
    this.lastTextSentToPage = this.text
    onInputChange?.({ merchant_id: merchantId, query: this.text })
  }

  /** Requests a suggestion. If the request fails, the field shows none. */
  private async loadSuggestion() {
    const { merchantId } = this.host()
    const term = this.text
    if (!term.trim()) return
    const storeId = merchantId === 'blank' ? undefined : merchantId
    const answer = await orvix()
      .products.searchAutocomplete(term, storeId)
      .catch(() => undefined)
    if (answer?.input === term && term === this.text)
      this.lastSuggestion = { term, rest: answer.suggestion }
  }
}
