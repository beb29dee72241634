/** Tells the shopper that the card is authorized now, and charged when the store has confirmed the order. */
export function AuthorizationFooter() {
  return (
    <p class="authorization-footer">
      Your card will be authorized to account for potential adjustments to your order. The final
      amount will only be settled after final confirmation.
    </p>
  )
}
