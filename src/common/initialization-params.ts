import type { InitializationParams } from '../bridge/initialization-params'
import type { WidgetName } from '../bridge/widget-calls'
import { lazyService } from '../tools/lazy-service'
import { deepCopy } from '../tools/same-content'

/** The settings of a widget, which the merchant's page sends when the widget starts. */
export class InitializationParamsService<Widget extends WidgetName = WidgetName> {
  private params = {} as InitializationParams<Widget>

  getParam<Name extends keyof InitializationParams<Widget>>(name: Name) {
    return this.params[name]
  }

  /** Whether the setting was sent at all, even as false or undefined. */
  hasParam(name: keyof InitializationParams<Widget>): boolean {
    return Object.hasOwn(this.params, name)
  }

  /** Replaces all settings. */
  setParams(params?: InitializationParams<Widget>) {
    this.params = { ...(deepCopy(params) as InitializationParams<Widget>) }
  }
}

export const initializationParams = lazyService(() => new InitializationParamsService())
