/*
 * Offers a button for each kind of message, pop-up and modal, and shows what the user answered
 * last. The examples sit in a table from label to function, from which the buttons are made. Those
 * that give an answer pass their promise to showAnswer(), which stores the result and redraws the
 * page; the others just open something and leave the last answer as it was.
 */
import { Component } from 'preact'
import { AgeVerification } from '../../../../src/common/age-verification'
import { messages } from '../../../../src/common/message-service'
import { modals } from '../../../../src/common/modal-service'
import { showWidgetNotification } from '../../../../src/common/store-notification'
import { Field } from '../../../../src/pieces/field'
import type { ModalProps } from '../../../../src/pieces/modal'
import { openPopup } from '../../../../src/pieces/popup'
import { PAGE_TOP_CLASS } from '../../../../src/pieces/show-at-page-top'
import { spinner } from '../../../../src/pieces/spinner'
import { WidgetHeader } from '../../../../src/pieces/widget-header'
import { redraw } from '../../../../src/view/redraw'
import { SampleSection } from './sample-section'

/**
 * Written as markup, because the information pop-up is meant to show its paragraph and bold text.
 */
const HOLIDAY_NOTICE =
  '<p>Orders for the holidays close on <b>Wednesday at noon</b>. What you order later is packed in the first week of January.</p>'

/**
 * Typed as unknown because the examples answer with different things, such as a name from the form
 * or the result of a question.
 */
let answer: unknown = 'none yet'

async function showAnswer(answered: Promise<unknown>) {
  answer = await answered
  // Needed because the answer arrives long after the click that asked for it, and a plain module
  // variable doesn't make the page render by itself.
  redraw()
}

/**
 * The values are functions, so nothing opens until its button is clicked. A key is both the
 * button's label and its list key, so it must be unique. The error that stays is given the id of
 * the answer paragraph rendered below, and the two have to match.
 */
const EXAMPLES: Record<string, () => unknown> = {
  Error: () => messages().error('This bottle has just been sold.'),
  Success: () => messages().success('Added to your cart'),
  Warning: () => messages().warning('Delivery may take a day longer.', 'Snow'),
  'Error that stays': () =>
    messages().PersistedError(
      'Your card was declined. Please check its number or choose another card.',
      'gallery-answer',
    ),
  Alert: () => showAnswer(messages().alert('The store is closed today.')),
  Information: () => showAnswer(messages().info(HOLIDAY_NOTICE, 'Holiday orders')),
  'Long information': () =>
    showAnswer(messages().info(HOLIDAY_NOTICE.repeat(14), 'Holiday orders')),
  Question: () =>
    showAnswer(
      messages().confirm('Are you sure you want to delete this card permanently?', 'Delete Card'),
    ),
  'Form in a pop-up': () => showAnswer(editName()),
  'Without buttons': () => showAnswer(openPopup({ message: 'Hold the phone near the reader.' })),
  Permission: () =>
    showAnswer(
      messages().pushNotificationPermission(
        'Hear of new arrivals, tastings and sales before they are gone.',
        'Stay in the know',
      ),
    ),
  Notification: () =>
    showAnswer(
      showWidgetNotification(
        {
          title: 'Harvest tasting',
          body: 'Six growers pour their new vintage this Friday from six.',
          disclaimer: 'Guests must be over 21.',
          image_url: '/gallery/shelves.svg',
          actions: [{ title: 'See the wines', callback: 'push.openProducts', params: {} }],
        },
        name => messages().success(name),
      ),
    ),
  Modal: () => modals().showModal(DeliveryModal, 'Gallery_Modal'),
  'Modal that stays': () => modals().showNonDissmisableModal(AgeModal, 'age_check'),
  Spinner: () => spinner().start(2000),
}

export function MessageSamples() {
  // The answer goes through String() because JSX renders nothing for true, false, null or
  // undefined, and these would leave the output blank.
  return (
    <SampleSection title="Messages" wide>
      <div class="gallery-row">
        {Object.entries(EXAMPLES).map(([name, show]) => (
          <button key={name} type="button" class="button-stable" onClick={() => show()}>
            {name}
          </button>
        ))}
      </div>
      <div class={PAGE_TOP_CLASS} tabIndex={-1} />
      <p id="gallery-answer" class="pm-note">
        Last answer: <output>{String(answer)}</output>
      </p>
    </SampleSection>
  )
}

/** Opens a form in a pop-up. "Save" closes the pop-up only if the name has several words. */
function editName() {
  // Made anew for each pop-up, so an edit that was cancelled is gone the next time and the name
  // starts as "Ada" again.
  const edited = { name: 'Ada', error: '' }
  return openPopup({
    title: 'Edit Name',
    cssClass: 'profile-edit-popup',
    // A function and not fixed elements, so that a new render picks up the typed name and the
    // error text.
    message: () => (
      <>
        <Field
          name="profile"
          aria-label="Name"
          placeholder="Name"
          data-autofocus
          value={edited.name}
          onValue={value => {
            edited.name = value
          }}
        />
        <p class="validation-errors" role="alert">
          {edited.error}
        </p>
      </>
    ),
    buttons: [
      { text: 'Cancel', type: 'button-stable' },
      {
        text: '<b>Save</b>',
        type: 'button-pellmora-alt',
        // Returning the name gives the pop-up its answer, while preventDefault() keeps it open
        // with the error. "Ada" is refused and "Ada B" accepted; a space before or after the name
        // is refused too, because the expression has to match the whole text from its first word
        // to its last.
        onTap(event) {
          if (/^\S+(\s+\S+)+$/.test(edited.name)) return edited.name
          edited.error = 'Please Enter First and Last Name'
          event.preventDefault()
        },
      },
    ],
  })
}

class DeliveryModal extends Component<ModalProps> {
  /**
   * Belongs to the instance, so each newly opened modal starts with Friday.
   */
  private day = 'Friday'

  render({ hide }: ModalProps) {
    return (
      <>
        <WidgetHeader merchantName="Delivery" onClose={hide} />
        <div class="gallery-modal">
          <p>When may we ring?</p>
          <div class="gallery-row">
            {['Friday', 'Saturday', 'Monday'].map(day => (
              <button
                key={day}
                type="button"
                class={`pm-toggle-button-alt ${day === this.day ? 'active' : ''}`}
                aria-pressed={day === this.day}
                onClick={() => {
                  this.day = day
                }}
              >
                {day}
              </button>
            ))}
          </div>
          <button
            type="button"
            class="button-stable"
            onClick={() => modals().showModal(AgeModal, 'refused')}
          >
            A second modal
          </button>
          <button
            type="button"
            class="pm-btn"
            onClick={async () => {
              // Waits for the question about the day and closes the modal only on a yes. After a
              // no it stays open with the same day, so the user can pick another.
              if (await messages().confirm(`Deliver on ${this.day}?`)) hide()
            }}
          >
            Deliver
          </button>
        </div>
      </>
    )
  }
}

/**
 * Used both as the modal that stays and as the second modal above the delivery one. It passes on
 * hide itself, so the verification's result goes straight to the modal's closing function.
 */
function AgeModal({ hide }: ModalProps) {
  return <AgeVerification header="Are you over 21?" onVerification={hide} />
}
