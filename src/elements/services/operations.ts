import { defineGet, definePost } from '../../client/operation'

/** Backend calls that only our custom elements make. */
export const customElementOperations = {
  forms: {
    getForm: defineGet<(formId: string) => MerchantFormRecord>('forms/{form_id}/template.json'),
    submitForm: definePost<(formId: string, data: Record<string, string>) => { id: string }>(
      'forms/{form_id}/submission.json',
      ['data'],
    ),
  },
  getPriceEstimation: defineGet<(productId: string) => PriceEstimate[]>(
    'products/{product_id}/price_estimation.json',
  ),
  notifyWhenInStock: definePost<(subscription: NotificationRequest) => unknown>(
    'notification_center/event_subscription.json',
    ['...'],
  ),
}

/** A merchant's own questions to visitors of the site. */
export interface MerchantFormRecord {
  title?: string
  requires_logged_in_customer?: boolean
  template?: { fields?: MerchantFormField[] }
}

export interface MerchantFormField {
  /** The key under which the answer is sent. */
  id?: string
  type?: string
  label?: string
  placeholder?: string
  required?: boolean
}

/** Not an estimate, but the lowest price of a size in all stores. */
interface PriceEstimate {
  option?: { size?: object }
  min_price?: number
}

/** Asks a store for a text message to the shopper, for example when a product is back in stock. */
interface NotificationRequest {
  /** What has to happen, like "product_option.back_in_stock". */
  event_name: string
  event_action_name: 'sms'
  /** The store's id. */
  sender_entity_id: string
  /** The shopper's phone number. */
  receiver_channel_identifier: string
  /** What the shopper waits for: the product and its options, and the address to deliver to. */
  event_context: object
}
