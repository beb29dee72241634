import { Component, type ComponentChildren, toChildArray } from 'preact'
import { betweenFrames } from '../view/between-frames'

/**
 * Much that is drawn at once keeps a page from answering: each piece comes in a turn of its own, and what
 * is in sight need not wait for the rest.
 */
export class OneByOne extends Component<{ children: ComponentChildren }> {
  private shown = 1
  private stop?: () => void

  override componentDidMount() {
    this.goOn()
  }

  override componentDidUpdate() {
    this.goOn()
  }

  override componentWillUnmount() {
    this.stop?.()
  }

  private goOn() {
    if (this.stop || this.shown >= this.pieces.length) return
    this.stop = betweenFrames(() => {
      this.stop = undefined
      this.shown++
      this.forceUpdate()
    })
  }

  private get pieces() {
    return toChildArray(this.props.children)
  }

  render() {
    return this.pieces.slice(0, this.shown)
  }
}
