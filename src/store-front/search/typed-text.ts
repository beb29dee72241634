import { orvix } from '../../client/orvix'
import { runLater } from '../../view/run-later'

/** What the search field needs from the page around it. */
export interface TypedTextHost {
  /** The store whose products are suggested. "blank" if it can be any store. */
  merchantId?: string
  /** Called once the shopper has stopped typing for a moment. */
  onInputChange?(input: { merchant_id?: string; query: string }): void
  onSearch(search: { params: { text: string } }): void
  onInputClear(): void
}

/** How long after a key a suggestion is requested, in ms. */
const COMPLETION_DELAY_MS = 50
/** How long after the request for a suggestion the parent is told the text, in ms. */
const REPORT_DELAY_MS = 200

/** The text in a search field, and a suggestion of how it may go on: "bera" after "bar". */
export class TypedText {
  text = ''
  /**
   * The text that the parent was told last. The parent may pass this text back later: then it must not
   * replace what the shopper has typed since.
   */
  lastReportedText = ''
  /** The last suggestion: for the text "bar" as `term`, `rest` is "bera". */
  private completion = { term: '', rest: '' }
  private cancelCompletion = () => {}
  private cancelReport = () => {}

  constructor(private readonly host: () => TypedTextHost) {}

  /** The letters that would complete the current text. */
  get suggestion(): string {
    return this.text && this.completion.term === this.text ? this.completion.rest : ''
  }

  onType(text: string) {
    this.text = text
    this.cancelCompletion()
    this.cancelCompletion = runLater(COMPLETION_DELAY_MS, () => {
      // A space at the end changes neither the completion nor the search.
      if (this.text.endsWith(' ')) return
      void this.loadCompletion()
      this.cancelReport()
      this.cancelReport = runLater(REPORT_DELAY_MS, () => this.reportText())
    })
  }

  acceptSuggestion() {
    this.text += this.suggestion
    this.cancelPending()
    this.reportText()
  }

  search() {
    if (!this.text) return this.clear()
    this.cancelPending()
    this.completion.term = ''
    this.lastReportedText = this.text
    this.host().onSearch({ params: { text: this.text } })
  }

  clear() {
    this.cancelPending()
    this.text = ''
    this.lastReportedText = ''
    this.host().onInputClear()
  }

  /** Stops a suggestion and a report to the parent that are still to come. */
  cancelPending() {
    this.cancelCompletion()
    this.cancelReport()
  }

  private reportText() {
    const { merchantId, onInputChange } = this.host()
    this.lastReportedText = this.text
    onInputChange?.({ merchant_id: merchantId, query: this.text })
  }

  /** Requests a completion. If that fails, there is no suggestion. */
  private async loadCompletion() {
    const { merchantId } = this.host()
    const term = this.text
    if (!term.trim()) return
    const store = merchantId === 'blank' ? undefined : merchantId
    const answer = await orvix()
      .products.searchAutocomplete(term, store)
      .catch(() => undefined)
    if (answer?.input === term && term === this.text)
      this.completion = { term, rest: answer.suggestion }
  }
}
