import { Component, type ComponentChild } from 'preact'
import { failureText } from '../client/failure-text'
import { refresh } from '../view/refresh'
import { NotLoaded } from './not-loaded'

interface LoadedProps<Thing> {
  /** Asked once, and again whenever the shopper wants to try again. */
  load(): Promise<Thing>
  /** Says what didn't load. */
  failureTitle: string
  /** Shows until it has come. */
  placeholder: ComponentChild
  children(thing: Thing): ComponentChild
}

/** Shows something as soon as it has come, or why it has not. To be keyed by what it is about. */
export class Loaded<Thing> extends Component<LoadedProps<Thing>> {
  private arrived?: { thing: Thing }
  private reason?: string

  override componentWillMount() {
    void this.load()
  }

  private readonly load = async () => {
    this.reason = undefined
    try {
      this.arrived = { thing: await this.props.load() }
    } catch (failure) {
      this.reason = failureText(failure)
    }
    // Only answers of the backend draw by themselves, not those that were in memory.
    refresh()
  }

  render({ failureTitle, placeholder, children }: LoadedProps<Thing>) {
    const { arrived, reason } = this
    if (reason !== undefined)
      return <NotLoaded title={failureTitle} reason={reason} onRetry={this.load} />
    return arrived ? children(arrived.thing) : placeholder
  }
}
