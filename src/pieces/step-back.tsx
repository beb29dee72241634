import { Component } from 'preact'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { redraw } from '../view/redraw'

/** While this is on the page, the browser's back button calls `onBack`, and doesn't leave the page. */
export class StepBack extends Component<{ onBack(): void }> {
  private leaveHistory?: () => void

  override componentDidMount() {
    this.leaveHistory = pellmoraWidget.pageHistory?.addLayer(() => {
      this.props.onBack()
      redraw()
    })
  }

  override componentWillUnmount() {
    this.leaveHistory?.()
  }

  render() {
    return null
  }
}
