import type { ActionStep } from '../client/records/container'
import { type ActionName, type ActionParams, findAction } from './action-table'
import { postToURL } from './post-to-url'

/**
 * A function that performs an action. If several actions run one after the other, the next one gets this
 * function's result as parameters, or the same `params` if the result is undefined.
 */
type Implementation<Name extends ActionName> = (
  params: ActionParams[Name],
  widgetName?: string,
) => unknown

type ImplementationByName = { [Name in ActionName]?: Implementation<Name> }

/**
 * A coupon's name in a link. Anybody can write such a link, and the shopper sees the name, so it must be a
 * single word: no message and no address of another site.
 */
const COUPON_NAME_PATTERN = /^[\p{L}\d_%+-]{1,30}$/u

/**
 * Performs actions by their names, like "openProduct". Each page registers the actions that it can perform.
 * All other actions go to `handleUnsupported`.
 */
export class BaseActionsService {
  /** The actions that every page can perform. */
  private readonly builtInActions: ImplementationByName = {
    performNestedActions: ({ actions }) => this.performActions(actions),
    postToURL: params =>
      postToURL(params, message => this.performAction('showMessage', { type: 'error', message })),
    noAction: () => undefined,
  }

  constructor(protected readonly registeredActions: ImplementationByName = {}) {}

  registerAction<Name extends ActionName>(name: Name, implementation: Implementation<Name>) {
    Object.assign(this.registeredActions, { [name]: implementation })
  }

  async performAction(name: string, params: object = {}, widgetName?: string): Promise<unknown> {
    const action = findAction(name)
    if (!action) {
      console.error(`Received unknown action ${name}, with params ${JSON.stringify(params)}`)
      return { ...params }
    }
    console.debug('performing the action:', action.name)
    const perform = this.registeredActions[action.name] ?? this.builtInActions[action.name]
    const output = perform
      ? perform(params as never, widgetName)
      : this.handleUnsupported(action.name, params, widgetName)
    return output === undefined ? { ...params } : output
  }

  /**
   * Performs actions one after the other. Each gets the result of the action before, with its own params
   * added.
   */
  async performActions(steps?: readonly ActionStep[] | null): Promise<unknown> {
    let output: unknown = {}
    for (const { type, params } of steps ?? []) {
      const lastResult = typeof output === 'object' ? output : {}
      output = await this.performAction(type, { ...lastResult, ...params })
    }
    return output
  }

  /**
   * Performs an action that another window has sent. Subclasses must not send it on: two windows that can't
   * perform the action would send it back and forth forever.
   */
  performReceivedAction(name: string, params?: object): Promise<unknown> {
    return this.performAction(name, params)
  }

  /**
   * Performs an action from a link to the merchant's page. Anybody can write such a link, so only harmless
   * actions are allowed, like opening a product.
   */
  async performLinkAction(name: string, params: object = {}): Promise<unknown> {
    const action = findAction(name)
    // The page shows `section_text` like a text by the store, so a link by somebody else must not set it.
    const { section_text: _, ...safeParams } = params as Partial<ActionParams['openProducts']>
    // Links in a store's notifications contain coupons, so coupons are allowed.
    const isCoupon =
      action?.name === 'useCoupon' && COUPON_NAME_PATTERN.test(Object(params).coupon_name)
    return (action?.isAllowedInLinks || isCoupon) && this.performAction(name, safeParams)
  }

  protected handleUnsupported(name: ActionName, _params: object, _widgetName?: string) {
    console.log(`No window performs the action ${name}`)
  }
}
