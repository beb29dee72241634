/*
 * Draws the checkout's questions as rows and passes the shopper's answers on through callbacks.
 * Notes and shipping methods have screens that the form opens itself; taps on address, card,
 * billing address and schedule go to the parent. Answers live in the props, above all in the
 * `customer` object, while the form keeps only the open screen's closing function and an
 * unfinished note. The alert at the end is separate, but finds gaps with the same
 * `getMissingAnswers` as the rows, so both name the same questions.
 */
import { Component } from 'preact'
import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import type { AddressRecord } from '../../client/records/address'
import type { ShippingOption } from '../../client/records/order'
import { chosenPaymentText, ensureCardChosen } from '../../models/card-texts'
import { type ModalProps, openModal } from '../../pieces/modal'
import type { PublicText } from '../../tools/public-text'
import { AddressRow } from './address-row'
import { BillingRow } from './billing-row'
import {
  type CheckoutFormAnswers,
  type CheckoutQuestion,
  getMissingAnswers,
  needsShippingMethod,
  questionTitle,
  shippingText,
} from './checkout-form-answers'
import { CheckoutRow, focusRow, rowId } from './checkout-row'
import { OrderNotes } from './order-notes'
import { PhoneRow } from './phone-row'
import { ShippingMethodScreen } from './shipping-method-screen'

interface CheckoutFormProps extends CheckoutFormAnswers {
  /** Shows a row in which the shopper chooses when the order is due. */
  showScheduler?: boolean
  /** The title of the scheduler's row. By default it is "Schedule". */
  schedulerText?: string
  /** When the order is due, in two lines. */
  scheduleTime?: { date: string; time: string }
  /**
   * Shows the note, either as a button inside the address row or as a row of its own.
   */
  showNotes?: boolean
  notes?: string
  /** The word before "Notes" in the title, like "Delivery". */
  notesPrefix?: string
  /** Whether the shopper can store the note with the delivery address, for later orders. */
  shouldAttachDeliveryNote?: boolean
  isNoteStoredWithAddress?: boolean
  /** True after the first try to order: from then on, rows without an answer are marked. */
  isFormSubmitted?: boolean
  onNotesChange?(note: string, attachToAddress: boolean): void
  /** Called without a shipping method if the chosen one is no longer offered. */
  onShippingOptionChange?(option?: ShippingOption): void
  onPhoneChange?(number: string): Promise<unknown>
  onAddressClick?(): void
  onBillingAddressClick?(): void
  /**
   * Without this function, the billing row doesn't offer the delivery address as a shortcut.
   */
  saveBillingAddress?(address: AddressRecord): Promise<unknown>
  onCreditCardClick?(): void
  onSchedulerClick?(): void
}

/** Rows with the questions of the checkout, like address, phone and card, and the shopper's answers. */
export class CheckoutForm extends Component<CheckoutFormProps> {
  /**
   * Closes the screen opened last. It stays set after that screen has hidden itself, so it can be
   * called for a screen that is already closed.
   */
  private hideModal?: () => void
  /** A note that the shopper has neither saved nor discarded, but left with a step back. */
  private noteDraft?: string

  constructor(props: CheckoutFormProps) {
    super(props)
    // Runs before the first render, so that the payment row and the check for missing answers
    // already see the chosen card. It runs once for each form, not when another customer arrives
    // in the props.
    ensureCardChosen(props.customer)
  }

  /**
   * Preact calls this after updates but not after the first render, so a choice that is outdated
   * from the start is noticed with the first update.
   */
  override componentDidUpdate() {
    const { shippingOptions, shippingOption, onShippingOptionChange } = this.props
    // `every` is also true for an empty list, so the next line asks for a length: a list without
    // entries doesn't discard the choice. If "ground" is chosen and only "air" is offered, the
    // callback runs. Once the parent has cleared the option, its code is undefined and the
    // callback isn't repeated.
    const isNoLongerOffered = shippingOptions?.every(({ code }) => code !== shippingOption?.code)
    if (shippingOption?.code && shippingOptions?.length && isNoLongerOffered)
      onShippingOptionChange?.()
  }

  override componentWillUnmount() {
    // The screen isn't part of what this form renders, so removing the form wouldn't close it.
    this.hideModal?.()
  }

  private openScreen(
    view: (modal: ModalProps) => preact.ComponentChild,
    viewId: string,
    page: string,
  ) {
    tracker().trackView(viewId as PublicText, page as PublicText)
    // Closes the previous screen before the next one opens, so the form has at most one open.
    this.hideModal?.()
    this.hideModal = openModal(view)
  }

  private readonly openNotes = () => {
    const { customer, shouldAttachDeliveryNote } = this.props
    // Read once on opening, so the note stays tied to this address while the screen is open. The
    // view reads the other props anew whenever it renders.
    const address = shouldAttachDeliveryNote ? customer.default_address : undefined
    this.openScreen(
      ({ hide }) => (
        <OrderNotes
          deliveryNote={this.props.notes}
          draft={this.noteDraft}
          onDraft={draft => {
            // Kept on the form because it has to outlast the notes screen; the next opening passes
            // it back in.
            this.noteDraft = draft
          }}
          notesPrefix={this.props.notesPrefix}
          address={address}
          isStoredWithAddress={this.props.isNoteStoredWithAddress}
          onDone={(note, attachToAddress) => this.props.onNotesChange?.(note, attachToAddress)}
          hide={hide}
        />
      ),
      'Payment_DeliveryNote',
      'delivery_note',
    )
  }

  private readonly openShipping = () =>
    this.openScreen(
      ({ hide }) => (
        <ShippingMethodScreen
          options={this.props.shippingOptions ?? []}
          chosen={this.props.shippingOption}
          onSelect={option => this.props.onShippingOptionChange?.(option)}
          hide={hide}
        />
      ),
      'Payment_ShippingOptions',
      'shipping_options',
    )

  /**
   * The props shared by the rows that must be answered. The id comes from the question's key, the
   * same key that `focusRow` gets from the alert.
   */
  private requiredRowProps(question: CheckoutQuestion, missing: readonly CheckoutQuestion[]) {
    return {
      id: rowId(question),
      title: questionTitle(question, this.props),
      subtitle: 'Required',
      hasError: missing.includes(question),
    }
  }

  render(props: CheckoutFormProps) {
    const { customer, isFormSubmitted, showAddress, showScheduler, showNotes } = props
    // Empty before the first try to order, so no row is marked while the shopper is still filling
    // in the form.
    const missing = isFormSubmitted ? getMissingAnswers(props) : []
    // Decides between the two places for the note, so it never appears twice. With an address and
    // the prefix "Deliver" it sits in the address row; without a prefix or an address it gets its
    // own row.
    const hasNoteInAddressRow = Boolean(showAddress && props.addressPrefix)
    return (
      <>
        <div class="pm-card">
          {showAddress && (
            <AddressRow
              {...this.requiredRowProps('address', missing)}
              address={customer.default_address}
              placeholder="Add Address"
              onOpen={props.onAddressClick}
            >
              {showNotes && hasNoteInAddressRow && this.renderNote()}
            </AddressRow>
          )}
          {needsShippingMethod(props) && (
            <CheckoutRow
              {...this.requiredRowProps('shipping', missing)}
              answer={shippingText(props.shippingOption ?? {})}
              placeholder="Select shipping method"
              onOpen={this.openShipping}
            />
          )}
          <PhoneRow
            {...this.requiredRowProps('phone', missing)}
            customer={customer}
            onPhoneChange={props.onPhoneChange}
          />
          {showScheduler && (
            <CheckoutRow
              title={props.schedulerText || 'Schedule'}
              answer={props.scheduleTime?.date}
              details={props.scheduleTime?.time}
              placeholder="Choose a time"
              onOpen={props.onSchedulerClick}
            />
          )}
          {showNotes && !hasNoteInAddressRow && (
            <CheckoutRow
              title={[props.notesPrefix, 'Notes'].filter(Boolean).join(' ')}
              answer={props.notes}
              placeholder="Add Notes"
              onOpen={this.openNotes}
            />
          )}
        </div>
        <div class="pm-card">
          <CheckoutRow
            {...this.requiredRowProps('payment', missing)}
            answer={chosenPaymentText(customer)}
            details={customer.email}
            placeholder="Add Card"
            onOpen={props.onCreditCardClick}
          />
          <BillingRow
            {...this.requiredRowProps('billing', missing)}
            customer={customer}
            onOpen={props.onBillingAddressClick}
            saveBillingAddress={props.saveBillingAddress}
          />
        </div>
      </>
    )
  }

  private renderNote() {
    // An empty note counts as none: the button then has the placeholder's style and says "Add
    // Notes".
    const { notes } = this.props
    return (
      <button
        type="button"
        class={`customer-info-note ${notes ? 'notes-exist' : 'notes-placesholder'}`}
        onClick={this.openNotes}
      >
        <i class="fa fa-edit fa-small" /> {notes || 'Add Notes'}
      </button>
    )
  }
}

/** Lists the questions without an answer. A tap on a question focuses its row. */
export function MissingAnswersAlert(answers: CheckoutFormAnswers) {
  // Doesn't look at `isFormSubmitted`, so whoever renders the alert decides when it may appear.
  // The order is that of the rows: without phone and billing address it reads "Required: Phone,
  // Billing Address".
  const missing = getMissingAnswers(answers)
  if (!missing.length) return null
  return (
    <p class="payment-missing pm-alert" role="alert">
      <i class="fa fa-alert fa-small" />
      <span>
        Required:{' '}
        {missing.map((question, index) => (
          <span key={question}>
            {index > 0 && ', '}
            <button type="button" class="pm-clear-button" onClick={() => focusRow(question)}>
              {questionTitle(question, answers)}
            </button>
          </span>
        ))}
      </span>
    </p>
  )
}
