import type { ComponentType } from 'preact'
import { tracker } from '../bridge/analytics/analytics-dispatcher'
import { type ModalProps, openModal } from '../pieces/modal'
import { service } from '../tools/service'

/** The page's one modal. A second one is refused while it shows, and its caller is told `false`. */
export class ModalService {
  private hideOpen?: () => void
  private isDismissable = true

  /** `whenHidden` is told once, whatever closed it. */
  showModal(view: ComponentType<ModalProps>, viewId: string, whenHidden?: () => void): boolean {
    return this.open(view, viewId, true, whenHidden)
  }

  /** Only `hide` closes it. */
  showNonDissmisableModal(view: ComponentType<ModalProps>, viewId: string): boolean {
    return this.open(view, viewId, false)
  }

  hide() {
    this.hideOpen?.()
  }

  isVisible(): boolean {
    return this.hideOpen !== undefined
  }

  /** For what goes with somebody who has left. What has to be answered waits for its answer. */
  hideIfDismissable() {
    if (this.isDismissable) this.hide()
  }

  private open(
    view: ComponentType<ModalProps>,
    viewId: string,
    dismissable: boolean,
    whenHidden?: () => void,
  ) {
    tracker().trackView(viewId, viewId)
    if (this.hideOpen) {
      console.error('Only one modal can be opened!')
      return false
    }
    this.isDismissable = dismissable
    let isOpen = true
    const onHidden = () => {
      isOpen = false
      this.hideOpen = undefined
      whenHidden?.()
    }
    const hide = openModal(view, { dismissable, onHidden })
    // It may have closed itself while it opened.
    if (isOpen) this.hideOpen = hide
    return true
  }
}

export const modals = service(() => new ModalService())
