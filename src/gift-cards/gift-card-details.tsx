import { Component } from 'preact'
import { isOurOutermostWindow } from '../bridge/page/main-window'
import type { GiftCardRecord } from '../client/records/gift-card'
import { messages } from '../common/message-service'
import { endTypingOnEnter } from '../pieces/end-typing-on-enter'
import { Form } from '../pieces/form'
import { ScreenFooter } from '../pieces/screen-footer'
import { WidgetHeader } from '../pieces/widget-header'
import { GiftAmount } from './gift-amount'
import { RecipientField } from './recipient-field'

/** What the shopper has typed for a gift card. Each field is empty if they have left it out. */
export interface GiftDetails {
  /** The card's value in dollars, if the shopper may choose it. */
  amount: string
  /** The recipient's name. */
  to: string
  /** The recipient's email address. */
  email: string
  /** The shopper's words for the recipient. */
  notes: string
}

interface GiftCardDetailsProps {
  card: GiftCardRecord
  /** What is in the form. This screen changes it while the shopper types. */
  details: GiftDetails
  onDone(): void
  onClose(): void
}

const FORM_ID = 'gift-card-details'
const INVALID_EMAIL_TEXT =
  'Please make sure that the email address is valid. You can leave the box empty and we will send the card to you'

/** Screen that asks for the recipient of a gift card. */
export class GiftCardDetailsScreen extends Component<GiftCardDetailsProps> {
  private setter(name: keyof GiftDetails) {
    return (text: string) => {
      this.props.details[name] = text
    }
  }

  render({ card, details, onDone, onClose }: GiftCardDetailsProps) {
    return (
      <div class="pm-screen">
        <WidgetHeader
          merchantName="Gift Card Details"
          closeLabel="close-gift-card-details"
          onClose={onClose}
        />
        <div class="pm-content">
          <Form
            id={FORM_ID}
            class="pm-stack"
            onSubmit={() => {
              messages().closeLastError()
              onDone()
            }}
            onInvalid={() => messages().error(INVALID_EMAIL_TEXT)}
          >
            {card.max_price != null && (
              <GiftAmount card={card} amount={details.amount} onAmount={this.setter('amount')} />
            )}
            <RecipientField
              id="recipient-name"
              title="Recipients Name"
              hint="You can leave the field empty."
              placeholder="Recipients Name"
              enterkeyhint="next"
              value={details.to}
              onValue={this.setter('to')}
            />
            <RecipientField
              id="recipient-email"
              title="Recipients Email Address"
              hint="Leave empty and we'll send it to you."
              type="email"
              placeholder="Email address to send the gift card"
              enterkeyhint="next"
              value={details.email}
              onValue={this.setter('email')}
            />
            <RecipientField
              id="recipient-note"
              title="Recipients Gift Note"
              rows={3}
              // On merchants' sites, where many shoppers have a real keyboard, Enter begins a new line.
              {...(isOurOutermostWindow() && endTypingOnEnter)}
              placeholder="Hope you enjoy this Gift Card! (optional)"
              value={details.notes}
              onValue={this.setter('notes')}
            />
          </Form>
        </div>
        <ScreenFooter mainIcon="fa-check" mainText="Done" form={FORM_ID} />
      </div>
    )
  }
}
