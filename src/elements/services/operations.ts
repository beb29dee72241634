import { get, post } from '../../client/operation'

/** What only elements ask the backend for. */
export const elementOperations = {
  forms: {
    getForm: get<(formId: string) => MerchantForm>('forms/{form_id}/template.json'),
    submitForm: post<(formId: string, data: Record<string, string>) => { id: string }>(
      'forms/{form_id}/submission.json',
      ['data'],
    ),
  },
  getPriceEstimation: get<(productId: string) => PriceEstimate[]>(
    'products/{product_id}/price_estimation.json',
  ),
  subscribeToEvent: post<(subscription: EventSubscription) => unknown>(
    'notification_center/event_subscription.json',
    ['...'],
  ),
}

/** Questions that a merchant asks visitors of the site. */
export interface MerchantForm {
  title?: string
  requires_logged_in_customer?: boolean
  template?: { fields?: MerchantFormField[] }
}

export interface MerchantFormField {
  /** Under which the answer is sent. */
  id?: string
  type?: string
  label?: string
  placeholder?: string
  required?: boolean
}

/** The lowest price for a size, over all stores. */
interface PriceEstimate {
  option?: { size?: object }
  min_price?: number
}

/** Has a store write to a shopper once something has happened. */
interface EventSubscription {
  event_name: string
  event_action_name: 'sms'
  sender_entity_id: string
  receiver_channel_identifier: string
  event_context: object
}
