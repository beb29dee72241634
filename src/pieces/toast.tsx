import { Component, createRef } from 'preact'
import { Markup } from '../view/markup'
import { mount, redraw } from '../view/redraw'
import { runLater } from '../view/run-later'
import { findCoveringParent } from './find-covering-parent'
import { fitToVisiblePart } from './fit-to-visible-part'

interface ToastOptions {
  /** HTML, which the toast sanitises. */
  message: string
  title?: string
  cssClass?: string
  /** How long the toast shows, in ms. If this is 0 or missing, 7000. */
  timeOut?: number
  /** Shows a button that closes the toast. Such a toast doesn't close by itself. */
  closeButton?: boolean
  /** Called with the toast's element after each render, and with null when the toast has closed. */
  onRenderOrClose?(toast: HTMLElement | null): void
}

export interface ToastHandle {
  readonly isOpen: boolean
  close(): void
}

const DEFAULT_DURATION_MS = 7000
/** A toast that was swiped away closes after this time, when it has left the screen. */
const SWIPE_DURATION_MS = 500

let currentToast: ToastOptions | undefined
let toastContainer: HTMLElement | undefined
let placeToast: (toast: HTMLElement | null) => void = () => {}

/** Lets a page place its toasts: `placer` gets a toast after each render, and null when it has closed. */
export function setToastPlacer(placer: typeof placeToast) {
  placeToast = placer
}

/**
 * Shows a short message over the page, in place of the last one. If the same message already shows, nothing
 * happens, and this returns undefined.
 */
export function openToast(toast: ToastOptions): ToastHandle | undefined {
  if (currentToast?.message === toast.message) return undefined
  currentToast = toast
  toastContainer ??= createContainer()
  findCoveringParent().append(toastContainer)
  fitToVisiblePart(toastContainer)
  redraw()
  return {
    get isOpen() {
      return currentToast === toast
    },
    close: () => closeToast(toast),
  }
}

function closeToast(toast: ToastOptions) {
  if (currentToast === toast) currentToast = undefined
  redraw()
}

function createContainer() {
  const element = document.createElement('div')
  element.className = 'pm-view toast-top-center'
  mount(() => currentToast && <Toast key={currentToast} toast={currentToast} />, element)
  return element
}

/**
 * All views are drawn again after each tap and timer, so the fields of a component can be plain, without `setState`.
 */
class Toast extends Component<{ toast: ToastOptions }> {
  /** Where the pointer has touched the toast, for the direction of a swipe. */
  private touchedX = 0
  /** Set after a swipe: the class that moves the toast out of the screen. */
  private animateClass = ''
  private stopTimer = () => {}
  private readonly box = createRef<HTMLDivElement>()

  override componentDidMount() {
    const { closeButton, timeOut } = this.props.toast
    if (!closeButton) this.stopTimer = runLater(timeOut || DEFAULT_DURATION_MS, this.close)
    this.callRenderListeners(this.box.current)
  }

  override componentDidUpdate() {
    this.callRenderListeners(this.box.current)
  }

  override componentWillUnmount() {
    this.stopTimer()
    this.callRenderListeners(null)
  }

  private callRenderListeners(box: HTMLElement | null) {
    placeToast(box)
    this.props.toast.onRenderOrClose?.(box)
  }

  close = () => closeToast(this.props.toast)

  /** Moves the toast out of the screen in the direction of the swipe, and then closes it. */
  swipeAway(event: PointerEvent) {
    this.animateClass = event.clientX > this.touchedX ? 'animateRight' : 'animateLeft'
    runLater(SWIPE_DURATION_MS, this.close)
  }

  render() {
    const { title, message, cssClass, closeButton } = this.props.toast
    return (
      <div ref={this.box} class={`toast-swipe ${this.animateClass}`}>
        {/* biome-ignore lint/a11y/useSemanticElements: a button can't contain the links of a message */}
        <div
          id="popup-message"
          class={`toast ${title ? 'has-title' : ''} ${closeButton ? 'has-close' : ''} ${cssClass ?? ''}`}
          role="button"
          aria-label="popup-message"
          aria-labelledby="popup-message-text"
          tabIndex={0}
          onClick={this.close}
          onKeyDown={event => {
            // If a link in the message has the focus, the key follows that link.
            if (event.target !== event.currentTarget) return
            if (event.key !== 'Enter' && event.key !== ' ') return
            event.preventDefault() // the space bar would scroll the page
            this.close()
          }}
          onPointerDown={event => {
            this.touchedX = event.clientX
          }}
          onPointerUp={event => this.swipeAway(event)}
        >
          {title && <div class="popup-title">{title}</div>}
          <div class="popup-body">
            <Markup text={message} />
          </div>
        </div>
        {closeButton && (
          <button type="button" class="toast-close-button" aria-label="Close" onClick={this.close}>
            ×
          </button>
        )}
        {/* The toast's `aria-label` is for merchants' scripts. Screen readers say the text of this element. */}
        <div id="popup-message-text" class="pm-unseen" role="alert">
          {title} <Markup text={message} />
        </div>
      </div>
    )
  }
}
