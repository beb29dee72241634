import { Component } from 'preact'
import { call, register } from '../bridge/remote-function'
import type { WidgetName } from '../bridge/widget-calls'
import { inBackground } from '../tools/in-background'

/**
 * Button in one widget that opens or closes the panel of another widget. The merchant's page tells the button
 * when the panel has opened or closed. Only the gallery of our views shows this button now.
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
