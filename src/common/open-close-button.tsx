import { Component } from 'preact'
import { call, register } from '../bridge/remote-function'
import type { WidgetName } from '../bridge/widget-calls'
import { inBackground } from '../tools/in-background'

/**
 * Button that opens or closes a widget's panel. The merchant's page tells when the panel has opened or
 * closed.
 */
export class OpenCloseButton extends Component<{ widgetName: WidgetName }> {
  private isOpen = false

  override componentDidMount() {
    const { widgetName } = this.props
    register(`${widgetName}_opened`, async () => {
      this.isOpen = true
    })
    register(`${widgetName}_closed`, async () => {
      this.isOpen = false
    })
  }

  render({ widgetName }: { widgetName: WidgetName }) {
    const { isOpen } = this
    return (
      <button
        type="button"
        class="button-stable"
        onClick={() =>
          inBackground(call(isOpen ? `${widgetName}_closeUs` : `${widgetName}_openUs`))
        }
      >
        {isOpen ? 'Close' : 'Open'}
      </button>
    )
  }
}
