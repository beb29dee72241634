import { Component, type ComponentChildren, toChildArray } from 'preact'
import { refresh } from '../view/refresh'

/**
 * Much that is drawn at once keeps a page from answering: each piece comes in a turn of its own, and what
 * is in sight need not wait for the rest.
 */
export class OneByOne extends Component<{ children: ComponentChildren }> {
  private shown = 1
  private next?: ReturnType<typeof setTimeout>

  override componentDidMount() {
    this.goOn()
  }

  override componentDidUpdate() {
    this.goOn()
  }

  override componentWillUnmount() {
    clearTimeout(this.next)
  }

  private goOn() {
    if (this.next || this.shown >= this.pieces.length) return
    this.next = setTimeout(() => {
      this.next = undefined
      this.shown++
      // What is around them measures them all.
      if (this.shown === this.pieces.length) refresh()
      else this.forceUpdate()
    })
  }

  private get pieces() {
    return toChildArray(this.props.children)
  }

  render() {
    return this.pieces.slice(0, this.shown)
  }
}
