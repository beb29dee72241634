import { isOutermost } from '../bridge/page/main-window'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { call } from '../bridge/remote-function'
import type { WidgetName } from '../bridge/widget-calls'
import { inBackground } from '../tools/in-background'
import type { ActionName } from './action-table'
import { BaseActionsService } from './base-actions-service'

/** What a widget's page cannot do is done by the merchant's page around it. */
export class WidgetActionsService extends BaseActionsService {
  /** Sent back, an action that nobody knows would go round for ever. */
  private readonly received = new BaseActionsService(this.registered)

  constructor(private readonly widgetName: WidgetName) {
    super()
    pellmoraWidget.__currentWidgetName = widgetName
  }

  override performReceived(name: string, params?: object) {
    return this.received.performAction(name, params)
  }

  protected override leave(action: ActionName, params: object, widgetName?: string) {
    const name = `${(widgetName as WidgetName) ?? this.widgetName}_performAction` as const
    inBackground(call(name, { action, params }, isOutermost()))
  }
}
