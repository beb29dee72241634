export interface PaymentMethodRecord {
  id?: string
  /** Identifies the payment method in all calls. */
  payment_method_token: string
  /** "braintree" for a card, "out_of_band" for an invoice, "payment_credit" for a gift card balance. */
  payment_gateway?: string
  created_at?: string
  updated_at?: string
  info?: {
    card_type?: string
    cardholder_name?: string
    default?: boolean
    expiration_month?: string
    expiration_year?: string
    image_url?: string
    last_4?: string
    meta_data?: { current_balance?: number }
  }
}

/** A stored card in an older form, in which the backend may still send a shopper's cards. */
export interface LegacyCardRecord {
  token: string
  card_type?: string
  expiration_month?: string
  expiration_year?: string
  image_url?: string
  last_4?: string
  default?: boolean
}
