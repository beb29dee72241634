import { isOurOutermostWindow } from '../bridge/page/main-window'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { call } from '../bridge/remote-function'
import type { WidgetName } from '../bridge/widget-calls'
import { inBackground } from '../tools/in-background'
import type { ActionName } from './action-table'
import { BaseActionsService } from './base-actions-service'

/**
 * Does what a tap on a banner or a button in a widget asks for, like opening a product. Sends actions that
 * the widget can't perform to the merchant's page.
 */
export class WidgetActionsService extends BaseActionsService {
  /** Performs actions that the merchant's page has sent, and never sends them back to that page. */
  private readonly receivedActionsService = new BaseActionsService(this.registeredActions)

  constructor(private readonly widgetName: WidgetName) {
    super()
    pellmoraWidget.__currentWidgetName = widgetName
  }

  /** Performs an action that the merchant's page has sent. */
  override performReceivedAction(name: string, params?: object) {
    return this.receivedActionsService.performAction(name, params)
  }

  protected override handleUnsupported(action: ActionName, params: object, widgetName?: string) {
    const name = `${(widgetName as WidgetName) ?? this.widgetName}_performAction` as const
    inBackground(call(name, { action, params }, isOurOutermostWindow()))
  }
}
