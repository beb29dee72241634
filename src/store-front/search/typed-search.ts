import { orvix } from '../../client/orvix'
import { runLater } from '../../view/run-later'

/** What the search field needs from the page around it. */
export interface TypedSearchHost {
  /** The store whose products are suggested. "blank" if it can be any store. */
  merchantId?: string
  /** Called once the shopper has stopped typing for a moment. */
  onInputChange?(input: { merchant_id?: string; query: string }): void
  onSearch(search: { params: { text: string } }): void
  onInputClear(): void
}

/** In ms: from the last letter until a suggestion is requested. */
const SUGGESTION_DELAY_MS = 50
/** In ms: from the request for a suggestion until the text is sent to `onInputChange`. */
const SEND_DELAY_MS = 200

/** The text in a search field, and a suggestion of how it may go on: "bera" after "bar". */
export class TypedSearch {
  text = ''
  /**
   * The text that was last sent to the page around the search field. If the page returns this text to the
   * field, it must not replace what the shopper has typed since.
   */
  lastSentText = ''
  /** After the typed text "bar" (`term`), the suggestion "bera" (`rest`). */
  private lastSuggestion = { term: '', rest: '' }
  private cancelSuggestion = () => {}
  private cancelSending = () => {}

  constructor(private readonly host: () => TypedSearchHost) {}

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
      this.cancelSending = runLater(SEND_DELAY_MS, () => this.sendText())
    })
  }

  acceptSuggestion() {
    this.text += this.suggestion
    this.cancelPending()
    this.sendText()
  }

  search() {
    if (!this.text) return this.clear()
    this.cancelPending()
    this.lastSuggestion.term = ''
    this.lastSentText = this.text
    this.host().onSearch({ params: { text: this.text } })
  }

  clear() {
    this.cancelPending()
    this.text = ''
    this.lastSentText = ''
    this.host().onInputClear()
  }

  /** Cancels the next request for a suggestion, and the next call of `onInputChange`. */
  cancelPending() {
    this.cancelSuggestion()
    this.cancelSending()
  }

  private sendText() {
    const { merchantId, onInputChange } = this.host()
    this.lastSentText = this.text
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
