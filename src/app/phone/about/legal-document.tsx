import { Component } from 'preact'
import { wordsFor } from '../../../client/words-for'
import { NotLoaded } from '../../../pieces/not-loaded'
import { Skeleton } from '../../../pieces/skeleton'
import { Markup } from '../../../view/markup'

interface LegalDocumentProps {
  /** Answers the page of a store's lawyers. */
  load(): Promise<string>
}

/** What a store's lawyers wrote: any mark-up, made readable. To be keyed by the store. */
export class LegalDocument extends Component<LegalDocumentProps> {
  private text?: string
  private failure?: string

  override componentWillMount() {
    void this.load()
  }

  private readonly load = async () => {
    this.failure = undefined
    try {
      this.text = await this.props.load()
    } catch (failure) {
      this.failure = wordsFor(failure)
    }
  }

  render() {
    const { text, failure } = this
    if (failure !== undefined)
      return <NotLoaded title="The document didn’t load" reason={failure} onRetry={this.load} />
    return (
      <div class="legal-docs">
        {text === undefined ? <Skeleton lines={['60%', '100%', '85%']} /> : <Markup text={text} />}
      </div>
    )
  }
}
