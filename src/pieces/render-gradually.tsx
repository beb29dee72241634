import { Component, type ComponentChildren, toChildArray } from 'preact'
import { runBetweenRepaints } from '../view/run-between-repaints'

/**
 * Renders its children one after the other, and lets the browser work in between. If many children rendered at
 * once, the page would be blocked, and the first children would show later.
 */
export class RenderGradually extends Component<{ children: ComponentChildren }> {
  private drawnCount = 1
  private cancelNext?: () => void

  override componentDidMount() {
    this.drawNext()
  }

  override componentDidUpdate() {
    this.drawNext()
  }

  override componentWillUnmount() {
    this.cancelNext?.()
  }

  private drawNext() {
    if (this.cancelNext || this.drawnCount >= this.children.length) return
    this.cancelNext = runBetweenRepaints(() => {
      this.cancelNext = undefined
      this.drawnCount++
      this.forceUpdate()
    })
  }

  private get children() {
    return toChildArray(this.props.children)
  }

  render() {
    return this.children.slice(0, this.drawnCount)
  }
}
