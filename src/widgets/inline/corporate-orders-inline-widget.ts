import type { InitializationParams } from '../../bridge/initialization-params'
import { CustomElementWidget } from './custom-element-widget'

interface CorporateOrdersParams extends InitializationParams {
  merchantId?: string
  /** The id of the container (a block of products) with the gifts that the store proposes. */
  containerId?: string
}

/** Lets a company order gifts for many people. */
export class CorporateOrdersInlineWidget extends CustomElementWidget<'CorporateOrders'> {
  constructor(element: string | Element, params: CorporateOrdersParams = {}, onReady?: () => void) {
    super('CorporateOrders', element, params, onReady)
    this.handleElementActions()
    const { merchantId, containerId } = params
    this.customElement = this.addElement('corporate-orders', { merchantId, containerId })
  }
}
