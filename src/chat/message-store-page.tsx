/*
 * Shows a contact form whose typed texts live in one draft object, outside the fields themselves.
 * Each field reads its value from the draft and writes changes back, and submitting sends a
 * trimmed copy to the backend with the store as recipient. A successful answer empties the form
 * and shows a notice; any other outcome leaves the draft in place and puts the reason above the
 * button. A possible sign-out while the form is mounted empties it as well.
 */
import { Component, createRef, Fragment } from 'preact'
import { type CallFailure, succeeded } from '../client/api-result'
import { failureText } from '../client/failure-text'
import { orvix } from '../client/orvix'
import { messages } from '../common/message-service'
import { onPossibleSignOut } from '../models/on-possible-sign-out'
import { Alert } from '../pieces/alert'
import { Field } from '../pieces/field'
import { FULL_NAME_PATTERN } from '../pieces/field-rules'
import { FixedAriaLabelButton } from '../pieces/fixed-aria-label-button'
import { Form } from '../pieces/form'
import { joinRepeatedCalls } from '../tools/join-repeated-calls'

interface MessageStorePageProps {
  merchantId: string
  /** Whether signed-in shoppers can also chat with the store. */
  allowChat?: boolean
  /**
   * Reached only through the "login" button, which is rendered when `allowChat` is true.
   */
  onGoToLogin(): void
}

/**
 * Used for both the `required` and the `pattern` rule, so an empty name and a name that fails the
 * pattern show the same text.
 */
const NAME_ERROR = 'Please include both first and last name'
const EMAIL_ERROR = 'Please include a valid email address'

/** A form that sends an email to a store, for guests and for stores without a chat. */
export class MessageStorePage extends Component<MessageStorePageProps> {
  /**
   * The keys double as the fields' `name` attributes. A new field needs an entry here and in
   * `emptyForm`.
   */
  private draft = { name: '', email: '', message: '' }
  /**
   * Changes when the form is emptied, so that Preact replaces the fields. The old fields would show the error
   * that they are empty.
   */
  private formKey = 0
  private isSending = false
  private failure?: string
  /**
   * Does nothing until mounting replaces it, so unmounting can call it without a check.
   */
  private stopWatchingSignOut = () => {}
  private readonly title = createRef<HTMLHeadingElement>()

  override componentDidMount() {
    this.stopWatchingSignOut = onPossibleSignOut(() => this.emptyForm())
  }

  override componentWillUnmount() {
    this.stopWatchingSignOut()
  }

  private emptyForm() {
    this.draft = { name: '', email: '', message: '' }
    this.failure = undefined
    this.formKey++
  }

  /**
   * An arrow function keeps `this` when the form calls it as `onSubmit`.
   */
  private readonly send = joinRepeatedCalls(async () => {
    this.isSending = true
    this.failure = undefined
    const { name, email, message } = this.draft
    // Trims only what is sent. The draft keeps the text as typed, so after a failure the shopper
    // can correct it and send again.
    const request = orvix().chat.newEmailMessage({
      name: name.trim(),
      email: email.trim(),
      message: message.trim(),
      recipient_id: this.props.merchantId,
    })
    // Turns a rejection into a value, so that refusals and lost connections pass through the same
    // lines below and `isSending` is reset for both.
    const answer = await request.catch((failure: CallFailure) => failure)
    this.isSending = false
    // A result of 0 or "0" isn't enough: without `data` the answer counts as a failure. A lost
    // connection has no `result`, which parses to NaN and never equals 0.
    if (succeeded(answer) && answer.data) {
      this.emptyForm()
      // With the focus on the title, a phone closes its keyboard. On other devices, the Tab key goes on from
      // there.
      this.title.current?.focus({ preventScroll: true })
      messages().success('Your message has been sent')
    } else this.failure = failureText(answer)
  })

  private getFieldProps(name: keyof typeof this.draft) {
    return {
      name,
      autocomplete: 'off',
      required: true,
      value: this.draft[name],
      // Looks up `this.draft` at each call, because `emptyForm` replaces the whole object; a
      // reference kept from rendering would write to the discarded draft.
      onValue: (text: string) => {
        this.draft[name] = text
      },
    }
  }

  render({ allowChat, onGoToLogin }: MessageStorePageProps) {
    return (
      <div class="pm-content">
        <Form class="message-store pm-stack" onSubmit={this.send}>
          <header>
            <i class="fa fa-comments" />
            <h2 ref={this.title} class="pm-primary-color" tabIndex={-1}>
              Leave a Message
            </h2>
            <p>
              Hi, We are here to help! Please leave a message and we'll get back to you soon
              {allowChat && (
                <>
                  {' or '}
                  <button type="button" class="pm-clear-button" onClick={onGoToLogin}>
                    login
                  </button>
                  {' to chat with us'}
                </>
              )}
              .
            </p>
          </header>
          <Fragment key={this.formKey}>
            <Field
              {...this.getFieldProps('name')}
              placeholder="Your name *"
              enterkeyhint="next"
              pattern={FULL_NAME_PATTERN}
              errorMessages={{ required: NAME_ERROR, pattern: NAME_ERROR }}
            />
            <Field
              {...this.getFieldProps('email')}
              type="email"
              placeholder="Your email *"
              enterkeyhint="next"
              errorMessages={{ required: EMAIL_ERROR, type: EMAIL_ERROR }}
            />
            <Field
              {...this.getFieldProps('message')}
              rows={5}
              placeholder="Type your message here"
              pattern={text => text.trim() !== ''}
              errorMessages={{ pattern: 'This field is required' }}
            />
          </Fragment>
          {this.failure && <Alert>{this.failure}</Alert>}
          <FixedAriaLabelButton
            type="submit"
            class="pm-btn"
            fixedAriaLabel="send-message"
            icon="fa-paper-plane"
            isBusy={this.isSending}
          >
            Send
          </FixedAriaLabelButton>
        </Form>
      </div>
    )
  }
}
