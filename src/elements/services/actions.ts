import { ACTIONS, type ActionsOf, findAction, performSteps } from '../../bridge/action-table'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { call, type RemoteName } from '../../bridge/remote-function'
import { sendForm } from '../../bridge/send-form'
import type { ApiResult } from '../../client/api-result'
import type { ActionStep } from '../../client/records/container'
import type { ProductRecord } from '../../client/records/product'
import { inBackground } from '../../tools/in-background'
import { sendThroughSdk } from './backend-api'
import { performActionOnMerchantsPage } from './merchants-page-actions'

/** What our custom elements do themselves: merchants can place them where no page of ours is around them. */
const ownActions: ActionsOf<'everyWindow'> = {
  performNestedActions: ({ actions: steps }) => actions.performActions(steps),
  postToURL: params =>
    sendForm(
      params,
      (path, fields) => sendThroughSdk('POST', path, fields) as Promise<ApiResult>,
      message => actions.showMessage('Error', message),
    ),
  noAction: params => ({ ...params }),
}

/** What only the page around a custom element can do: open a product, show a message, go to a category. */
export const actions = {
  /** Asks the page to perform an action. If nothing on the page can do that, the URL `href` opens instead. */
  performAction(nameOrAlias: string, params: object = {}, href?: string): Promise<unknown> {
    const action = findAction(nameOrAlias, ACTIONS)?.name ?? nameOrAlias
    if (Object.hasOwn(ownActions, action))
      return Promise.resolve(ownActions[action as 'noAction'](params))
    const widget = pellmoraWidget.__currentWidgetName
    if (!widget) return performActionOnMerchantsPage(action, params, href)
    const name = `${widget}_performAction` as RemoteName
    return call(name, { action, params, isFromElement: true } as never, true)
  },

  performActions(steps?: readonly ActionStep[] | null): Promise<unknown> {
    return performSteps(steps, (name, params) => this.performAction(name, params))
  },

  openProduct(product: ProductRecord, href?: string) {
    inBackground(this.performAction('openProduct', product, href))
  },

  showMessage(type: string, message: string) {
    inBackground(this.performAction('showMessage', { type, message }))
  },
}
