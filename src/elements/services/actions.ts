import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { call, type RemoteName } from '../../bridge/remote-function'
import type { ActionStep } from '../../client/records/container'
import type { ProductRecord } from '../../client/records/product'
import { inBackground } from '../../tools/in-background'
import { performWithoutHost } from './perform-without-host'

/** Widgets whose own pages perform what elements there ask for. A merchant's page has its widgets in it. */
const IN_THIS_WINDOW = ['StoreFront', 'ProductCard', 'Containers', 'App', 'OrderHistory', 'Events']

/** What only an element's host can do: open a product, show a message, go to a category. */
export const actions = {
  /** `href` leads to the same on a page where nobody performs anything. */
  performAction(action: string, params: object = {}, href?: string): Promise<unknown> {
    const host = pellmoraWidget.__currentWidgetName
    if (!host) return performWithoutHost(action, params, href)
    const name = `${host}_performAction` as RemoteName
    const isHere = Boolean(pellmoraWidget.hostName) || IN_THIS_WINDOW.includes(host)
    return call(name, { action, params } as never, isHere)
  },

  /** One after the other, each with what the one before gave and its own params over that. */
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
