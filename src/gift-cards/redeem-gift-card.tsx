/*
 * Ties a text field and a submit button to one `GiftCode`: typing writes `code.text`, and
 * submitting the form calls `code.redeem`. The component has no state of its own, so the text and
 * the busy mark live in `code`.
 */
import { Field } from '../pieces/field'
import { FixedAriaLabelButton } from '../pieces/fixed-aria-label-button'
import { Form } from '../pieces/form'
import { isBlank } from '../tools/is-blank'
import type { GiftCode } from './gift-code'

/** Form in which the shopper redeems the code of a gift card for store credit. */
export function RedeemGiftCard({ code }: { code: GiftCode }) {
  // `code.redeem` is handed over without its object, so it must not need `code` as its `this`.
  return (
    <Form class="gift-card-redeem-container" onSubmit={code.redeem}>
      <i class="fa fa-gift" />
      <h2 class="pm-primary-color">Have a gift card?</h2>
      <p class="pm-primary-color">Please enter the code here and press redeem to apply it.</p>
      <Field
        name="name"
        placeholder="Gift card code"
        autocomplete="off"
        autocapitalize="characters"
        enterkeyhint="done"
        value={code.text}
        onValue={text => {
          code.text = text
        }}
      />
      <FixedAriaLabelButton
        type="submit"
        class="button-pellmora"
        fixedAriaLabel="Redeem!"
        disabled={isBlank(code.text)}
        isBusy={code.isRedeeming}
      >
        Redeem!
      </FixedAriaLabelButton>
    </Form>
  )
}
