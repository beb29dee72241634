import { Component } from 'preact'
import { runLater } from '../view/run-later'

/** In ms: before this time, the shopper sees only the spinner in the order button. */
const USUAL_WAIT_MS = 6_000

/**
 * Tells the shopper after some seconds that the store hasn't answered the order yet. Show this view from the
 * tap on the order button until the answer.
 */
export class LongWaitNote extends Component {
  private isLong = false
  private readonly stopTimer = runLater(USUAL_WAIT_MS, () => {
    this.isLong = true
  })

  override componentWillUnmount() {
    this.stopTimer()
  }

  /**
   * Screen readers announce only changes of a status that is already in the page. So the paragraph is there
   * from the start: without a text at first, and without taking room.
   */
  render() {
    return (
      <p
        class="pm-note"
        role="status"
        style={this.isLong ? 'grid-column: 1 / -1' : 'position: absolute'}
      >
        {this.isLong &&
          'The store is taking longer than usual to answer. Please keep this page open.'}
      </p>
    )
  }
}
