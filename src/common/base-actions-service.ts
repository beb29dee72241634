import {
  ACTIONS,
  type ActionName,
  type ActionParams,
  type ActionSpec,
  type ActionsOf,
  findAction,
  performSteps,
} from '../bridge/action-table'
import { sendForm } from '../bridge/send-form'
import { orvix } from '../client/orvix'
import type { ActionStep } from '../client/records/container'

type AllActions = ActionsOf<'everyWindow' | 'tappedPage' | 'shop' | 'merchantsPage'>

/**
 * Performs actions by their names. The action "openProduct" is performed by the method `openProduct`: that of a
 * subclass, also of another company's script, or the function that a page has registered.
 *
 * A function's result becomes the parameters of the next action, if several run one after the other. If the
 * result is undefined, the next action gets the same parameters.
 */
export class BaseActionsService implements ActionsOf<'everyWindow'> {
  private readonly actions: ActionSpec[] = [...ACTIONS]

  /** Adds an action. For other companies' scripts, which add the method `name` in a subclass. */
  defineAction(name: string, title: string, aliases: readonly string[] = []) {
    this.actions.push({ name, title, aliases })
  }

  getAllActions(): readonly ActionSpec[] {
    return this.actions
  }

  registerAction<Name extends ActionName>(name: Name, implementation: AllActions[Name]) {
    this.registerActions({ [name]: implementation })
  }

  registerActions(implementations: Partial<AllActions>) {
    Object.assign(this, implementations)
  }

  async performAction(name: string, params: object = {}, widgetName?: string): Promise<unknown> {
    const action = findAction(name, this.actions)
    if (!action) {
      console.error(`Received unknown action ${name}, with params ${JSON.stringify(params)}`)
      return { ...params }
    }
    console.debug('performing the action:', action.name)
    const output = methodsOf(this)[action.name]?.(params, widgetName)
    return output === undefined ? { ...params } : output
  }

  performActions(steps?: readonly ActionStep[] | null): Promise<unknown> {
    return performSteps(steps, (name, params) => this.performAction(name, params))
  }

  performNestedActions({ actions }: ActionParams['performNestedActions']): unknown {
    return this.performActions(actions)
  }

  postToURL(params: ActionParams['postToURL']): Promise<unknown> {
    return sendForm(
      params,
      (path, fields) => orvix().postJSON(path, fields),
      message => void this.performAction('showMessage', { type: 'error', message }),
    )
  }

  noAction(params: object): unknown {
    return { ...params }
  }

  /**
   * Performs an action that another window has sent. Subclasses must not send it back, unless only that window can
   * perform it: two windows that can't would send it back and forth forever.
   */
  performReceivedAction(name: string, params?: object): Promise<unknown> {
    return this.performAction(name, params)
  }

  /** Called for an action that this page can't perform. */
  handleUnsupported(name: ActionName, _params: object, _widgetName?: string) {
    console.log(`This window doesn’t perform the action ${name}`)
  }
}

function methodsOf(service: BaseActionsService) {
  return service as unknown as Record<string, AllActions['noAction'] | undefined>
}

// All other actions are methods, too: a subclass can call `super.openProduct(params)`.
for (const { name } of ACTIONS)
  methodsOf(BaseActionsService.prototype)[name] ??= function (
    this: BaseActionsService,
    params,
    widgetName,
  ) {
    return this.handleUnsupported(name, params, widgetName)
  }
