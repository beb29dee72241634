import { Component } from 'preact'
import { openPopup } from '../../pieces/popup'
import { isBlank } from '../../tools/is-blank'

interface CommonModalProps {
  data?: {
    title?: string
    message?: string
    /** By itself "Close". */
    closeButtonText?: string
    /** Without it there is nothing to choose. */
    continueButtonText?: string
  }
  /** True after the button to go on, false after the one to close, nothing when it was left. */
  modalClosed?(isContinued?: boolean): void
}

/** Asks once, as soon as it is on the page and knows what. Another question takes a new element. */
export class CommonModal extends Component<CommonModalProps> {
  private hasAsked = false

  override componentDidMount() {
    this.ask()
  }

  override componentDidUpdate() {
    this.ask()
  }

  private async ask() {
    const { data } = this.props
    if (!data || isBlank(data) || this.hasAsked) return
    const { title, message, closeButtonText, continueButtonText } = data
    this.hasAsked = true
    const answer = await openPopup<boolean>({
      title,
      message: () => message,
      css: 'address-selector-dialog-container',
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
