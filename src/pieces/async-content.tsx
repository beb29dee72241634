import { Component, type ComponentChild } from 'preact'
import { failureText } from '../client/failure-text'
import { reloadAfterReopening } from '../tools/reopenings'
import { redraw } from '../view/redraw'
import { NotLoaded } from './not-loaded'

interface AsyncContentProps<Thing> {
  /** Called at the start, after “Try again”, and each time that the shopper sees the content again. */
  load(): Promise<Thing>
  /** The title of the error message, like “The store didn’t load”. */
  failureTitle: string
  /** Shows while the data loads. */
  placeholder: ComponentChild
  children(thing: Thing): ComponentChild
}

/**
 * Loads data and shows it, or an error with a “Try again” button. When the shopper opens the panel again or returns to
 * the screen, the data loads again, and the old data stays until then. To load other data, like those of another store,
 * give this component another `key`.
 */
export class AsyncContent<Thing> extends Component<AsyncContentProps<Thing>> {
  private loaded?: { thing: Thing }
  private reason?: string
  private isLoading = false

  override componentWillMount() {
    void this.load()
  }

  override componentDidUpdate() {
    if (!this.isLoading) this.reloadIfReopened()
  }

  private readonly load = async () => {
    this.isLoading = true
    this.reason = undefined
    try {
      this.loaded = { thing: await this.props.load() }
    } catch (failure) {
      this.reason = failureText(failure)
    }
    this.isLoading = false
    // The page is drawn again after each backend answer, but the data may have been in memory.
    redraw()
  }

  private readonly reloadIfReopened = reloadAfterReopening(this.load)

  render({ failureTitle, placeholder, children }: AsyncContentProps<Thing>) {
    const { loaded, reason } = this
    if (loaded) return children(loaded.thing)
    if (reason === undefined) return placeholder
    return <NotLoaded title={failureTitle} reason={reason} onRetry={this.load} />
  }
}
