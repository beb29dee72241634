import type { ComponentType } from 'preact'
import { tracker } from '../bridge/analytics/analytics-dispatcher'
import { type ModalProps, openModal } from '../pieces/modal'
import { lazyService } from '../tools/lazy-service'
import type { PublicText } from '../tools/public-text'

/**
 * Opens modals, one at a time. While a modal is open, a second modal doesn't open, and `showModal` returns
 * false.
 */
export class ModalService {
  private hideOpenModal?: () => void
  private isDismissable = true

  /** `whenHidden` is called once, when the modal has closed for any reason. */
  showModal(view: ComponentType<ModalProps>, viewId: string, whenHidden?: () => void): boolean {
    return this.open(view, viewId, true, whenHidden)
  }

  /** Opens a modal that the shopper can't dismiss: only `hide` closes it. */
  showNonDissmisableModal(view: ComponentType<ModalProps>, viewId: string): boolean {
    return this.open(view, viewId, false)
  }

  hide() {
    this.hideOpenModal?.()
  }

  isVisible(): boolean {
    return this.hideOpenModal !== undefined
  }

  /** Called when the shopper has signed out. A modal that the shopper can't dismiss stays open. */
  hideIfDismissable() {
    if (this.isDismissable) this.hide()
  }

  private open(
    view: ComponentType<ModalProps>,
    viewId: string,
    dismissable: boolean,
    whenHidden?: () => void,
  ) {
    tracker().trackView(viewId as PublicText, viewId as PublicText)
    if (this.hideOpenModal) {
      console.error('Only one modal can be opened!')
      return false
    }
    this.isDismissable = dismissable
    let isOpen = true
    const onHidden = () => {
      isOpen = false
      this.hideOpenModal = undefined
      whenHidden?.()
    }
    const hide = openModal(view, { dismissable, onHidden })
    // The view may have closed the modal while it was drawn for the first time.
    if (isOpen) this.hideOpenModal = hide
    return true
  }
}

export const modals = lazyService(() => new ModalService())
