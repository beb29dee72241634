import { Component } from 'preact'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { redraw } from '../view/redraw'

/** The steps that the phone app's back buttons can undo. The last one comes last. */
const appSteps = new Set<() => void>()

/** For the back buttons of the phone app: undoes the last step on its screen. Returns whether there was one. */
export function undoLastStep(): boolean {
  const undo = [...appSteps].pop()
  undo?.()
  return undo !== undefined
}

/** While this is on the page, the back button calls `onBack`, and doesn't leave the page or the app's screen. */
export class StepBack extends Component<{ onBack(): void }> {
  private leaveHistory?: () => void

  override componentDidMount() {
    const undo = () => {
      this.props.onBack()
      redraw()
    }
    const { pageHistory } = pellmoraWidget
    if (!pageHistory) appSteps.add(undo)
    this.leaveHistory = pageHistory?.addLayer(undo) ?? (() => appSteps.delete(undo))
  }

  override componentWillUnmount() {
    this.leaveHistory?.()
  }

  render() {
    return null
  }
}
