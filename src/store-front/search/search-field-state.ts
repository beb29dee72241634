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

/** From the last typed letter until a suggestion is requested. */
const SUGGESTION_DELAY_MS = 50
/** From the request for a suggestion until the page gets the typed text. */
const SEND_TO_PAGE_DELAY_MS = 200

/**
 * What the shopper has typed into a search field, and a suggestion that completes the text: after "bar",
 * "bera" makes "barbera".
 */
export class SearchFieldState {
  text = ''
  /** When the page passes this text back, the field ignores it: the shopper may have typed more. */
  lastTextSentToPage = ''
  /** `term` is the typed text, and `rest` the suggestion that completes it. */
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
      // A space at the end doesn't change the results.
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
