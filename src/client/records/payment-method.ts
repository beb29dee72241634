export interface PaymentMethodRecord {
  /** Calls identify the payment method by `payment_method_token`, not by this id. */
  id?: string
  payment_method_token: string
  /**
   * The kind of payment method: "braintree" is a card, "out_of_band" an invoice, and "payment_credit" a gift
   * card balance.
   */
  payment_gateway?: string
  created_at?: string
  updated_at?: string
  /** What the shopper sees of the payment method, like the last digits of a card. */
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
