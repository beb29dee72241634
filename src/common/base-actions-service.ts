import type { ActionStep } from '../client/records/container'
import { type ActionName, type ActionParams, findAction } from './action-table'
import { postToURL } from './post-to-url'

/** What it returns is what the next step of a chain begins with; without that, its own params. */
type Implementation<Name extends ActionName> = (
  params: ActionParams[Name],
  widgetName?: string,
) => unknown

type Implementations = { [Name in ActionName]?: Implementation<Name> }

/** The shopper is told a coupon's name: it is one word, and no message or address. */
const COUPON = /^[\p{L}\d_%+-]{1,30}$/u

/** Performs the actions that the backend names, as far as this window knows how. */
export class BaseActionsService {
  private readonly own: Implementations = {
    performNestedActions: ({ actions }) => this.performActions(actions),
    postToURL: params =>
      postToURL(params, message => this.performAction('showMessage', { type: 'error', message })),
    noAction: () => undefined,
  }

  constructor(protected readonly registered: Implementations = {}) {}

  registerAction<Name extends ActionName>(name: Name, implementation: Implementation<Name>) {
    Object.assign(this.registered, { [name]: implementation })
  }

  async performAction(name: string, params: object = {}, widgetName?: string): Promise<unknown> {
    const action = findAction(name)
    if (!action) {
      console.error(`Received unknown action ${name}, with params ${JSON.stringify(params)}`)
      return { ...params }
    }
    console.debug('performing the action:', action.name, params)
    const perform = this.registered[action.name] ?? this.own[action.name]
    const output = perform
      ? perform(params as never, widgetName)
      : this.leave(action.name, params, widgetName)
    return output === undefined ? { ...params } : output
  }

  /** One after the other, each with what the one before gave and its own params over that. */
  async performActions(steps?: readonly ActionStep[] | null): Promise<unknown> {
    let output: unknown = {}
    for (const { type, params } of steps ?? []) {
      const given = typeof output === 'object' ? output : {}
      output = await this.performAction(type, { ...given, ...params })
    }
    return output
  }

  /** Performs what another window asks for. What this one cannot do ends here. */
  performReceived(name: string, params?: object): Promise<unknown> {
    return this.performAction(name, params)
  }

  /**
   * Performs what a link to the merchant's page asks for. Whoever wrote it may want the shopper's own
   * browser to send something in her name, or to show his words as the store's: that is not done.
   */
  async performLinked(name: string, params: object = {}): Promise<unknown> {
    const action = findAction(name)
    const { section_text: _, ...shown } = params as Partial<ActionParams['openProducts']>
    // A store's notifications lead here with its coupons, too.
    const isCoupon = action?.name === 'useCoupon' && COUPON.test(Object(params).coupon_name)
    return (action?.isAllowedInLinks || isCoupon) && this.performAction(name, shown)
  }

  /** An action that this window does not know how to perform. */
  protected leave(name: ActionName, _params: object, _widgetName?: string) {
    console.log(`No window performs the action ${name}`)
  }
}
