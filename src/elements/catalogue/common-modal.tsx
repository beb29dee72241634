import { Component } from 'preact'
import { openPopup } from '../../pieces/popup'

interface CommonModalProps {
  data?: {
    title?: string
    message?: string
    closeButtonText: string
    /** Without it there is nothing to choose. */
    continueButtonText?: string
  }
  /** True after the button to go on, false after the one to close, nothing when it was left. */
  modalClosed?(isContinued?: boolean): void
}

/** Asks once, as soon as it is on the page. Another question takes a new element. */
export class CommonModal extends Component<CommonModalProps> {
  override async componentDidMount() {
    const { title, message, closeButtonText, continueButtonText } = this.props.data ?? {}
    if (!closeButtonText) return
    const answer = await openPopup<boolean>({
      title,
      message: () => message,
      css: 'address-selector-dialog-container',
      closesBeside: true,
      buttons: [
        { text: closeButtonText, type: 'button-stable', onTap: () => false },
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
