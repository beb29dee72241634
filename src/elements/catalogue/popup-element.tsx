import { Component } from 'preact'
import { openPopup } from '../../pieces/popup'
import { isBlank } from '../../tools/is-blank'

interface PopupElementProps {
  data?: {
    title?: string
    message?: string
    /** "Close" by default. */
    closeButtonText?: string
    /** Without this text, the pop-up has only the close button. */
    continueButtonText?: string
  }
  /**
   * Called with true after the continue button, with false after the close button, and with undefined if the
   * shopper has dismissed the pop-up.
   */
  modalClosed?(isContinued?: boolean): void
}

/**
 * Opens a pop-up once, as soon as the element is on the page and has its `data`. Another question needs a new
 * element.
 */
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
