import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { call, type RemoteName } from '../../bridge/remote-function'
import type { ActionStep } from '../../client/records/container'
import type { ProductRecord } from '../../client/records/product'
import { inBackground } from '../../tools/in-background'
import { performWithoutHost } from './perform-without-host'

/**
 * The widgets whose own pages perform the actions of their elements, in the same window. On a merchant's page
 * the widgets' objects do that, which are in this window as well.
 */
const IN_THIS_WINDOW = ['StoreFront', 'ProductCard', 'Containers', 'App', 'OrderHistory', 'Events']

/** What only the page around an element can do: open a product, show a message, go to a category. */
export const actions = {
  /** `href` is the address to open instead, if nothing on this page can perform the action. */
  performAction(action: string, params: object = {}, href?: string): Promise<unknown> {
    const host = pellmoraWidget.__currentWidgetName
    if (!host) return performWithoutHost(action, params, href)
    const name = `${host}_performAction` as RemoteName
    const isInThisWindow = Boolean(pellmoraWidget.hostName) || IN_THIS_WINDOW.includes(host)
    return call(name, { action, params } as never, isInThisWindow)
  },

  /**
   * Performs the steps one after the other. Each gets the result of the one before, and its own params, which
   * take precedence.
   */
  async performActions(steps?: readonly ActionStep[] | null): Promise<unknown> {
    let output: unknown = {}
    for (const { type, params } of steps ?? [])
      output = await this.performAction(type, { ...Object(output), ...params })
    return output
  },

  openProduct(product: ProductRecord, href?: string) {
    inBackground(this.performAction('openProduct', product, href))
  },

  showMessage(type: string, message: string) {
    inBackground(this.performAction('showMessage', { type, message }))
  },
}
