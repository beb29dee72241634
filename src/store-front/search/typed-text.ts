import { orvix } from '../../client/orvix'
import { runLater } from '../../view/run-later'

export interface TypedTextHost {
  /** The store whose products complete the text; "blank" stands for none. */
  merchantId?: string
  /** Told once the shopper has stopped typing for a moment. */
  onInputChange?(input: { merchant_id?: string; query: string }): void
  onSearch(search: { params: { text: string } }): void
  onInputClear(): void
}

/** From a key to the question how the text goes on, and from there to telling the host. */
const SETTLED = 50
const TOLD = 200

/** What a shopper types to find something, and how it may go on. */
export class TypedText {
  text = ''
  /** What the host heard last: it may come back late, and must not undo the letters since then. */
  lastReported = ''
  private completion = { term: '', rest: '' }
  private stopSettling = () => {}
  private stopTelling = () => {}

  constructor(private readonly host: () => TypedTextHost) {}

  /** What would complete the text as it is now. */
  get suggestion(): string {
    return this.text && this.completion.term === this.text ? this.completion.rest : ''
  }

  type(text: string) {
    this.text = text
    this.stopSettling()
    this.stopSettling = runLater(SETTLED, () => {
      // At the end of a word there is nothing to ask, nor anything new to tell.
      if (this.text.endsWith(' ')) return
      void this.complete()
      this.stopTelling()
      this.stopTelling = runLater(TOLD, () => this.tell())
    })
  }

  acceptSuggestion() {
    this.text += this.suggestion
    this.cancelPending()
    this.tell()
  }

  search() {
    if (!this.text) return this.clear()
    this.cancelPending()
    this.completion.term = ''
    this.lastReported = this.text
    this.host().onSearch({ params: { text: this.text } })
  }

  clear() {
    this.cancelPending()
    this.text = ''
    this.lastReported = ''
    this.host().onInputClear()
  }

  /** Nothing typed so far is looked up or told any more. */
  cancelPending() {
    this.stopSettling()
    this.stopTelling()
  }

  private tell() {
    const { merchantId, onInputChange } = this.host()
    this.lastReported = this.text
    onInputChange?.({ merchant_id: merchantId, query: this.text })
  }

  /** Without an answer the text just isn't completed. */
  private async complete() {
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
