import { Component } from 'preact'
import { openPopup } from '../../pieces/popup'
import { isBlank } from '../../tools/is-blank'

interface PopupElementProps {
  /** The pop-up's texts. */
  data?: {
    title?: string
    message?: string
    /** "Close" by default. */
    closeButtonText?: string
    /** Without this text, the pop-up has only the close button. */
    continueButtonText?: string
  }
  /**
   * Called when the pop-up has closed: with true after the continue button, and with false after the close
   * button. If the shopper has tapped neither of two buttons, with undefined.
   */
  modalClosed?(isContinued?: boolean): void
}

/** Opens a pop-up with the texts in `data`, but only once. To ask something else, a page adds a new element. */
export class PopupElement extends Component<PopupElementProps> {
  private wasOpened = false

  override componentDidMount() {
    this.openOnce()
  }

  override componentDidUpdate() {
    this.openOnce()
  }

  private async openOnce() {
    const { data } = this.props
    if (!data || isBlank(data) || this.wasOpened) return
    const { title, message, closeButtonText, continueButtonText } = data
    this.wasOpened = true
    const answer = await openPopup<boolean>({
      title,
      message: () => message,
      cssClass: 'address-selector-dialog-container',
      closesOnOutsideTap: true,
      buttons: [
        { text: closeButtonText || 'Close', type: 'button-stable', onTap: () => false },
        ...(continueButtonText
          ? [{ text: continueButtonText, type: 'pm-btn', onTap: () => true }]
          : []),
      ],
    })
    this.props.modalClosed?.(answer)
  }

  render() {
    return null
  }
}
