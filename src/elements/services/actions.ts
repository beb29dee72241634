import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { call, type RemoteName } from '../../bridge/remote-function'
import type { ActionStep } from '../../client/records/container'
import type { ProductRecord } from '../../client/records/product'
import { unheard } from '../../tools/unheard'

/** Widgets that perform the actions of elements in their own window. */
const IN_THIS_WINDOW = ['StoreFront', 'ProductCard', 'Containers', 'App', 'OrderHistory', 'Events']

/** What only an element's host can do: open a product, show a message, go to a category. */
export const actions = {
  performAction(action: string, params: object = {}): Promise<unknown> {
    const host = pellmoraWidget.__currentWidgetName ?? ''
    const name = `${host}_performAction` as RemoteName
    return call(name, { action, params } as never, IN_THIS_WINDOW.includes(host))
  },

  /** One after the other, each with what the one before gave and its own params over that. */
  async performActions(steps?: readonly ActionStep[] | null): Promise<unknown> {
    let output: unknown = {}
    for (const { type, params } of steps ?? [])
      output = await this.performAction(type, { ...Object(output), ...params })
    return output
  },

  openProduct(product: ProductRecord) {
    unheard(this.performAction('openProduct', product))
  },

  showMessage(type: string, message: string) {
    unheard(this.performAction('showMessage', { type, message }))
  },
}
