import type { InitializationParams } from '../../bridge/initialization-params'
import { ElementWidget } from './element-widget'

interface CorporateOrdersParams extends InitializationParams {
  merchantId?: string
  /** What the store has arranged of its gifts. */
  containerId?: string
}

/** A company's gifts for many people. */
export class CorporateOrdersInlineWidget extends ElementWidget<'CorporateOrders'> {
  constructor(element: string | Element, params: CorporateOrdersParams = {}, onReady?: () => void) {
    super('CorporateOrders', element, params, onReady)
    this.answerElements()
    const { merchantId, containerId } = params
    this.customElement = this.place('corporate-orders', { merchantId, containerId })
  }
}
