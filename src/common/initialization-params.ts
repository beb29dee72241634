import type { InitializationParams } from '../bridge/initialization-params'
import { copyOf } from '../tools/same-content'
import { service } from '../tools/service'

/** What the merchant's page has set for this one. */
export class InitializationParamsService {
  private params: InitializationParams = {}

  getParam<Name extends keyof InitializationParams>(name: Name): InitializationParams[Name] {
    return this.params[name]
  }

  /** Whether it was set at all, be it to false or to nothing. */
  hasParam(name: keyof InitializationParams): boolean {
    return Object.hasOwn(this.params, name)
  }

  /** What was set before is gone. */
  setParams(params?: InitializationParams) {
    this.params = { ...(copyOf(params) as InitializationParams) }
  }
}

export const initializationParams = service(() => new InitializationParamsService())
