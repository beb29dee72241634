import { Component } from 'preact'
import { generateUniqueId } from '../../bridge/unique-id'
import type { AddressRecord } from '../../client/records/address'
import { endTypingOnEnter } from '../../pieces/end-typing-on-enter'
import { ScreenFooter } from '../../pieces/screen-footer'
import { WidgetHeader } from '../../pieces/widget-header'
import { titleCase } from '../../tools/capitalize'
import { cityLine } from './checkout-form-answers'

const MAX_NOTE_LENGTH = 274

interface OrderNotesProps {
  /** What the shopper has written before, for any offer type. */
  deliveryNote?: string
  /** What the shopper has typed here, and left with a step back. */
  draft?: string
  /** Called with each change of the text, and without a text when the shopper has saved or discarded the note. */
  onDraft(draft?: string): void
  /** The word before "Notes" in the title, like "Delivery". */
  notesPrefix?: string
  /** The address with which the note can be stored for later orders. */
  address?: AddressRecord
  isStoredWithAddress?: boolean
  /** Called with the shopper's note. An empty text removes the old note. */
  onDone(note: string, attachToAddress: boolean): void
  hide(): void
}

/** Screen on which the shopper writes a note for the people who pack or deliver the order. */
export class OrderNotes extends Component<OrderNotesProps> {
  private readonly characterCountId = `pm-count-${generateUniqueId()}`
  private note = this.props.draft ?? this.props.deliveryNote ?? ''
  private attachToAddress = this.props.isStoredWithAddress ?? false

  private readonly close = () => {
    this.props.onDraft()
    this.props.hide()
  }

  private readonly saveAndClose = () => {
    const { onDone, address } = this.props
    this.close()
    onDone(this.note.trim(), Boolean(address) && this.attachToAddress)
  }

  render({ notesPrefix, address, onDraft }: OrderNotesProps) {
    const title = [titleCase(notesPrefix), 'Notes'].filter(Boolean).join(' ')
    return (
      <div class="pm-screen">
        <WidgetHeader merchantName={title} onClose={this.close} />
        <div class="pm-content">
          <div class="pm-stack">
            <div>
              <textarea
                {...endTypingOnEnter}
                class="pm-input"
                maxLength={MAX_NOTE_LENGTH}
                rows={5}
                aria-label={title}
                aria-describedby={this.characterCountId}
                value={this.note}
                onInput={event => {
                  this.note = event.currentTarget.value
                  onDraft(this.note)
                }}
              />
              <p id={this.characterCountId} class="character-limit-text pm-note">
                {this.note.length}/{MAX_NOTE_LENGTH} characters
              </p>
            </div>
            {address && (
              <div>
                <h3>Attach note to this address:</h3>
                <label class="pm-item pm-attach">
                  <input
                    type="checkbox"
                    class="pm-check"
                    checked={this.attachToAddress}
                    onChange={event => {
                      this.attachToAddress = event.currentTarget.checked
                    }}
                  />
                  <span class="pm-item-text">
                    {address.title || 'Home'}
                    <small>
                      {address.street_address}
                      <br />
                      {cityLine(address)}
                    </small>
                  </span>
                </label>
              </div>
            )}
          </div>
        </div>
        <ScreenFooter
          goBack={this.close}
          backText="Cancel"
          mainIcon="fa-check"
          mainText="Done"
          mainAction={this.saveAndClose}
        />
      </div>
    )
  }
}
