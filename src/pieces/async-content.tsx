import { Component, type ComponentChild } from 'preact'
import { failureText } from '../client/failure-text'
import { redraw } from '../view/redraw'
import { NotLoaded } from './not-loaded'

interface AsyncContentProps<Thing> {
  /** Called once, and again when the shopper taps “Try again”. */
  load(): Promise<Thing>
  /** The title of the error message, like “The store didn’t load”. */
  failureTitle: string
  /** Shows while the data loads. */
  placeholder: ComponentChild
  children(thing: Thing): ComponentChild
}

/**
 * Loads data and shows it, or an error with a “Try again” button. To load other data, like those of another
 * store, give this component another `key`.
 */
export class AsyncContent<Thing> extends Component<AsyncContentProps<Thing>> {
  private loaded?: { thing: Thing }
  private reason?: string

  override componentWillMount() {
    void this.load()
  }

  private readonly load = async () => {
    this.reason = undefined
    try {
      this.loaded = { thing: await this.props.load() }
    } catch (failure) {
      this.reason = failureText(failure)
    }
    // The page is drawn again after each backend answer, but the data may have been in memory.
    redraw()
  }

  render({ failureTitle, placeholder, children }: AsyncContentProps<Thing>) {
    const { loaded, reason } = this
    if (reason !== undefined)
      return <NotLoaded title={failureTitle} reason={reason} onRetry={this.load} />
    return loaded ? children(loaded.thing) : placeholder
  }
}
