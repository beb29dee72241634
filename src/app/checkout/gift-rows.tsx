import { Component, type ComponentChild } from 'preact'
import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import type { Cart } from '../../models/cart'
import { Checkbox } from '../../pieces/checkbox'
import { endTypingOnEnter } from '../../pieces/end-typing-on-enter'
import { Field } from '../../pieces/field'
import { normalizePhone, US_PHONE_PATTERN } from '../../pieces/field-rules'
import { Form } from '../../pieces/form'
import { openPopup } from '../../pieces/popup'
import type { PublicText } from '../../tools/public-text'

const MAX_NOTE_LENGTH = 250

interface GiftPopupSettings<T> {
  /** The name of the form in analytics. */
  analyticsName: string
  title: string
  closeLabel: string
  /** What the form returns when the shopper closes it with the cross. */
  closeButtonResult?: T
}

const NO_GIFT: GiftDetails = { name: '', phone: '', note: '' }

const GIFT_POPUP: GiftPopupSettings<GiftDetails> = {
  analyticsName: 'Payment_Gift_Details',
  title: 'Enter Gift Details',
  closeLabel: 'close-gift-details',
  closeButtonResult: NO_GIFT,
}
const GIFT_CARD_POPUP: GiftPopupSettings<Recipient> = {
  analyticsName: 'Payment_GiftCard',
  title: 'Gift Card Details',
  closeLabel: 'close-gift-card-details',
}

interface GiftDetails {
  name: string
  phone: string
  note: string
}

type Recipient = Cart['giftCardData']
/** Closes a form, and passes on what the shopper has entered. */
type CloseForm<T> = (result?: T) => void

/** The rows of the payment form in which the shopper makes the order a gift, and enters who gets it. */
export class GiftRows extends Component<{ cart: Cart }> {
  /** Closes the open form. After a sign-out, the names and numbers in it must not stay on the screen. */
  private close = () => {}
  /** What the shopper has typed in the gift's form, and left with a step back. */
  private draft?: GiftDetails

  override componentWillUnmount() {
    this.close()
  }

  /**
   * Opens a form in a pop-up. Resolves to undefined if the shopper closes the form with Escape, with the
   * phone's back button or with a tap beside it.
   */
  private openForm<T>(
    { analyticsName, ...texts }: GiftPopupSettings<T>,
    form: (closeWith: CloseForm<T>) => ComponentChild,
  ) {
    tracker().trackView(analyticsName as PublicText, analyticsName as PublicText)
    const message = (closeWith: CloseForm<T>) => {
      this.close = () => closeWith(texts.closeButtonResult)
      return form(closeWith)
    }
    return openPopup<T>({ ...texts, cssClass: 'gift-popup', message, closesOnOutsideTap: true })
  }

  /** Makes the order a gift and asks for the details, or makes it an ordinary order again. */
  private readonly turnOnGift = async (isGift: boolean) => {
    const { cart } = this.props
    const { gift_name: name, gift_phone_number: phone, gift_note: note } = cart
    const current = this.draft ?? { name, phone, note }
    cart.is_a_gift = isGift
    const details = isGift
      ? await this.openForm(GIFT_POPUP, closeWith => giftForm(current, closeWith))
      : NO_GIFT
    if (isGift) this.draft = details ? undefined : current
    // The shopper has closed the form without a decision. The order stays a gift, with its earlier details.
    if (!details) return
    cart.is_a_gift = details !== NO_GIFT
    cart.gift_name = details.name
    cart.gift_phone_number = details.phone
    cart.gift_note = details.note
  }

  /** Opens the form for who gets the gift card, and copies the answers into the cart. */
  private readonly showGiftCard = async () => {
    const { cart } = this.props
    const current = { ...cart.giftCardData }
    const recipient = await this.openForm(GIFT_CARD_POPUP, closeWith =>
      giftCardForm(current, closeWith),
    )
    cart.giftCardData = recipient ?? cart.giftCardData
  }

  render({ cart }: { cart: Cart }) {
    if (!cart.onlyGiftCards())
      return (
        <Checkbox checked={cart.is_a_gift} onCheck={this.turnOnGift}>
          <span class="pm-item-text">
            It's a gift
            {cart.gift_name && <small>{cart.gift_name}</small>}
          </span>
        </Checkbox>
      )
    const { to, email } = cart.giftCardData
    return (
      <>
        <button type="button" class="pm-item" onClick={this.showGiftCard}>
          <span class="pm-item-text">Send to</span>
          <span class="pm-item-end">{to || email || 'Myself :)'}</span>
        </button>
        <Checkbox checked disabled>
          <span class="pm-item-text">It's a gift</span>
        </Checkbox>
      </>
    )
  }
}

function giftForm(details: GiftDetails, closeWith: CloseForm<GiftDetails>) {
  return (
    <Form onSubmit={() => closeWith(details)}>
      <Field
        name="name"
        fixedAriaLabel="Recipients Name"
        placeholder="Recipients Name (required)"
        required
        value={details.name}
        onValue={name => {
          details.name = name
        }}
      />
      <Field
        name="phoneNumber"
        type="tel"
        fixedAriaLabel="Recipients Phone Number"
        placeholder="Phone Number (required)"
        required
        pattern={US_PHONE_PATTERN}
        format={normalizePhone}
        errorMessages={{ pattern: 'Should be xxx xxx xxxx' }}
        value={details.phone}
        onValue={phone => {
          details.phone = phone
        }}
      />
      <Field
        name="notes"
        {...endTypingOnEnter}
        rows={3}
        maxLength={MAX_NOTE_LENGTH}
        fixedAriaLabel="Recipients Gift Note"
        placeholder="What do you want the note to say? (optional)"
        value={details.note}
        onValue={note => {
          details.note = note
        }}
      />
      <p class="pm-note">
        For gift delivery, ensure someone is available to provide a legal photo ID on the date and
        time you select. Orders will NOT be left unattended.
      </p>
      <button type="submit" class="button-pellmora-alt">
        Set
      </button>
    </Form>
  )
}

function giftCardForm(recipient: Recipient, closeWith: CloseForm<Recipient>) {
  return (
    <Form onSubmit={() => closeWith(recipient)}>
      <Field
        name="giftCardTo"
        fixedAriaLabel="Recipients Name"
        placeholder="Recipients Name"
        value={recipient.to}
        onValue={to => {
          recipient.to = to
        }}
      />
      <p class="pm-note">You can leave the field empty.</p>
      <Field
        name="giftCardEmail"
        type="email"
        fixedAriaLabel="Recipients Email Address"
        placeholder="Email address to send the gift card"
        value={recipient.email}
        errorMessages={{
          type: 'Please make sure that the email address is valid. You can leave the box empty and we will send the card to you',
        }}
        onValue={email => {
          recipient.email = email
        }}
      />
      <p class="pm-note">Leave empty and we'll send it to you.</p>
      <Field
        name="giftCardNotes"
        {...endTypingOnEnter}
        rows={3}
        fixedAriaLabel="Recipients Gift Note"
        placeholder="Hope you enjoy this Gift Card! (optional)"
        value={recipient.notes}
        onValue={notes => {
          recipient.notes = notes
        }}
      />
      <button type="submit" class="button-pellmora-alt">
        Done
      </button>
    </Form>
  )
}
