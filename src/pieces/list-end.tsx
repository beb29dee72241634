import { Component, createRef } from 'preact'
import { refresh } from '../view/refresh'
import type { SkippableScroller } from './skippable-scroller'
import { Spinner } from './spinner'

interface ListEndProps {
  list: Pick<
    SkippableScroller<unknown, unknown>,
    'fetchResults' | 'getResults' | 'hasFailed' | 'isCallInProgress' | 'tryAgain'
  >
}

/**
 * Stands below an endless list, and fetches its next page when the shopper gets near. A page that did
 * not come is not asked for over and over: only by a tap, or by scrolling back to the end.
 */
export class ListEnd extends Component<ListEndProps> {
  private readonly mark = createRef<HTMLSpanElement>()
  private readonly sight = new IntersectionObserver(entries => {
    if (entries.some(entry => entry.isIntersecting)) this.fetch()
  })
  private list?: ListEndProps['list']
  private length = 0

  override componentDidMount() {
    this.look()
  }

  override componentDidUpdate() {
    this.look()
  }

  override componentWillUnmount() {
    this.sight.disconnect()
  }

  /** The observer tells only of changes; after a short page the end may still be in sight. */
  private look() {
    const { list } = this.props
    const { length } = list.getResults()
    if (list === this.list && length === this.length) return
    this.list = list
    this.length = length
    this.sight.disconnect()
    this.sight.observe(this.mark.current!)
  }

  private readonly fetch = () => {
    void this.props.list.fetchResults()
    refresh()
  }

  render({ list }: ListEndProps) {
    return (
      <div class="pm-list-end">
        <span ref={this.mark} class="pm-list-end-mark" />
        {list.isCallInProgress() && (
          <div role="status" aria-label="Loading">
            <Spinner />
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
