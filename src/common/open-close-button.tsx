import { Component } from 'preact'
import { call, register } from '../bridge/remote-function'
import type { WidgetName } from '../bridge/widget-calls'
import { unheard } from '../tools/unheard'

/** Opens and closes a widget's panel on the merchant's page, which tells what has become of it. */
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
    return (
      <button
        type="button"
        class="button-stable"
        onClick={() =>
          unheard(call(this.isOpen ? `${widgetName}_closeUs` : `${widgetName}_openUs`))
        }
      >
        {this.isOpen ? 'Close' : 'Open'}
      </button>
    )
  }
}
