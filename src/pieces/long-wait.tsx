import { Component } from 'preact'
import { runLater } from '../view/run-later'

/** Until then the button's spinner says enough, in ms. */
const USUAL = 6_000

/** Tells a shopper whose order is still unanswered what she waits for. Shown from her tap to the answer. */
export class LongWait extends Component {
  private isLong = false
  private readonly callOff = runLater(USUAL, () => {
    this.isLong = true
  })

  override componentWillUnmount() {
    this.callOff()
  }

  /** Screen readers follow a status only from the time before it has a text: until then it takes no room. */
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
