import { type ActionName, isForMerchantsPage } from '../bridge/action-table'
import { isOurOutermostWindow } from '../bridge/page/main-window'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { call } from '../bridge/remote-function'
import type { WidgetName } from '../bridge/widget-calls'
import { inBackground } from '../tools/in-background'
import { BaseActionsService } from './base-actions-service'

/** In ms: an action that comes back from the merchant's page within this time isn't sent there again. */
const RETURN_TIMEOUT_MS = 1_000

/**
 * Does what a tap on a banner or a button in a widget asks for, like opening a product. Sends actions that
 * the widget can't perform to the merchant's page.
 */
export class WidgetActionsService extends BaseActionsService {
  /** The actions that were just sent to the merchant's page, as texts with their parameters. */
  private readonly justSent = new Set<string>()
  /**
   * This same service for actions that the merchant's page has sent. It sends back only what no other window can do,
   * like opening a panel: all other actions would go back and forth forever. So would these, if the merchant's own code
   * passes on to this widget whatever it gets from there.
   */
  private readonly receivedActionsService: BaseActionsService = Object.create(this, {
    handleUnsupported: {
      value: (name: ActionName, params: object) => {
        // Without a frame, the merchant's page has received this action, too.
        const isReturned = this.justSent.has(JSON.stringify([name, params]))
        if (isForMerchantsPage(name) && !isReturned && !isOurOutermostWindow())
          this.handleUnsupported(name, params)
        else super.handleUnsupported(name, params)
      },
    },
  })

  constructor(private readonly widgetName: WidgetName) {
    super()
    pellmoraWidget.__currentWidgetName = widgetName
  }

  /** Performs an action that the merchant's page has sent. */
  override performReceivedAction(name: string, params?: object) {
    return this.receivedActionsService.performAction(name, params)
  }

  override handleUnsupported(action: ActionName, params: object, widgetName?: string) {
    const text = JSON.stringify([action, params])
    this.justSent.add(text)
    setTimeout(() => this.justSent.delete(text), RETURN_TIMEOUT_MS)
    const name = `${(widgetName as WidgetName) ?? this.widgetName}_performAction` as const
    inBackground(call(name, { action, params }, isOurOutermostWindow()))
  }
}
