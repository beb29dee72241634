import type { InitializationParams } from '../bridge/initialization-params'
import type { WidgetName } from '../bridge/widget-calls'
import { deepCopy } from '../tools/same-content'
import { service } from '../tools/service'

/** What the merchant's page has set for this one. */
export class InitializationParamsService<Widget extends WidgetName = WidgetName> {
  private params = {} as InitializationParams<Widget>

  getParam<Name extends keyof InitializationParams<Widget>>(name: Name) {
    return this.params[name]
  }

  /** Whether it was set at all, be it to false or to nothing. */
  hasParam(name: keyof InitializationParams<Widget>): boolean {
    return Object.hasOwn(this.params, name)
  }

  /** What was set before is gone. */
  setParams(params?: InitializationParams<Widget>) {
    this.params = { ...(deepCopy(params) as InitializationParams<Widget>) }
  }
}

export const initializationParams = service(() => new InitializationParamsService())
