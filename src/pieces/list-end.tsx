import { Component, createRef } from 'preact'
import { redraw } from '../view/redraw'
import type { SkippableScroller } from './skippable-scroller'
import { SpinnerIcon } from './spinner'

interface ListEndProps {
  list: Pick<
    SkippableScroller<unknown, unknown>,
    'fetchResults' | 'getResults' | 'hasFailed' | 'isCallInProgress' | 'tryAgain'
  >
}

/**
 * The end of a list that loads page by page. When the shopper gets near it, the next page loads. A request
 * that has failed is repeated when the shopper taps “Try again”, or, if it got no answer, when they scroll up
 * and down to the end again.
 */
export class ListEnd extends Component<ListEndProps> {
  private readonly endMarker = createRef<HTMLSpanElement>()
  private readonly observer = new IntersectionObserver(entries => {
    if (entries.some(entry => entry.isIntersecting)) this.fetch()
  })
  /** The list for which the observer was started last, and the list's length at that moment. */
  private observedList?: ListEndProps['list']
  private observedLength = 0

  override componentDidMount() {
    this.observeAfterChange()
  }

  override componentDidUpdate() {
    this.observeAfterChange()
  }

  override componentWillUnmount() {
    this.observer.disconnect()
  }

  /**
   * An `IntersectionObserver` reports only changes. After a few new entries the list's end may still be in
   * view, which is no change. So the observer starts again whenever the list has changed.
   */
  private observeAfterChange() {
    const { list } = this.props
    const { length } = list.getResults()
    if (list === this.observedList && length === this.observedLength) return
    this.observedList = list
    this.observedLength = length
    this.observer.disconnect()
    this.observer.observe(this.endMarker.current!)
  }

  private readonly fetch = () => {
    void this.props.list.fetchResults()
    redraw()
  }

  render({ list }: ListEndProps) {
    return (
      <div class="pm-list-end">
        <span ref={this.endMarker} class="pm-list-end-mark" />
        {list.isCallInProgress() && (
          <div role="status" aria-label="Loading">
            <SpinnerIcon />
          </div>
        )}
        {list.hasFailed() && (
          <>
            <p role="alert">The rest didn’t load. Your connection may be weak.</p>
            <button
              type="button"
              class="button-pellmora-outline"
              onClick={() => void list.tryAgain()}
            >
              Try again
            </button>
          </>
        )}
      </div>
    )
  }
}
