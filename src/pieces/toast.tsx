import { Component, createRef } from 'preact'
import { Markup } from '../view/markup'
import { mount, refresh } from '../view/refresh'
import { runLater } from '../view/run-later'
import { fitToVisiblePart } from './fit-to-visible-part'

interface ToastOptions {
  /** Markup. */
  message: string
  title?: string
  css?: string
  /** How long it shows, in ms; 7000 when it is 0 or missing. */
  timeOut?: number
  /** Stays until it is closed. */
  closeButton?: boolean
  /** Told after each drawing, and with nothing once it has gone. */
  onPlaced?(toast: HTMLElement | null): void
}

export interface ToastHandle {
  readonly isOpen: boolean
  close(): void
}

const SHOWN_FOR = 7000
/** From a finger's release until the toast has left the screen. */
const SWIPED_OUT = 500

let current: ToastOptions | undefined
let host: HTMLElement | undefined
let place: (toast: HTMLElement | null) => void = () => {}

/** For a page that places its toasts itself: told with each drawing of one, and of its end. */
export function setToastPlacement(how: typeof place) {
  place = how
}

/**
 * Shows a short message above the page. There is one toast, the newest. The message that shows
 * already is not shown again: then there is no handle.
 */
export function openToast(toast: ToastOptions): ToastHandle | undefined {
  if (current?.message === toast.message) return undefined
  current = toast
  host ??= openHost()
  fitToVisiblePart(host)
  refresh()
  return {
    get isOpen() {
      return current === toast
    },
    close: () => closeToast(toast),
  }
}

function closeToast(toast: ToastOptions) {
  if (current === toast) current = undefined
  refresh()
}

function openHost() {
  const element = document.createElement('div')
  element.className = 'pm-view toast-top-center'
  document.body.append(element)
  mount(() => current && <Toast key={current} toast={current} />, element)
  return element
}

class Toast extends Component<{ toast: ToastOptions }> {
  private touchedX = 0
  private animateClass = ''
  private stopTimer = () => {}
  private readonly box = createRef<HTMLDivElement>()

  override componentDidMount() {
    const { closeButton, timeOut } = this.props.toast
    if (!closeButton) this.stopTimer = runLater(timeOut || SHOWN_FOR, this.close)
    this.placed(this.box.current)
  }

  override componentDidUpdate() {
    this.placed(this.box.current)
  }

  override componentWillUnmount() {
    this.stopTimer()
    this.placed(null)
  }

  private placed(box: HTMLElement | null) {
    place(box)
    this.props.toast.onPlaced?.(box)
  }

  close = () => closeToast(this.props.toast)

  release(event: PointerEvent) {
    this.animateClass = event.clientX > this.touchedX ? 'animateRight' : 'animateLeft'
    runLater(SWIPED_OUT, this.close)
  }

  render() {
    const { title, message, css, closeButton } = this.props.toast
    return (
      <div ref={this.box} class={`toast-swipe ${this.animateClass}`}>
        {/* biome-ignore lint/a11y/useSemanticElements: it holds markup, links among it */}
        <div
          id="popup-message"
          class={`toast ${title ? 'has-title' : ''} ${closeButton ? 'has-close' : ''} ${css ?? ''}`}
          role="button"
          aria-label="popup-message"
          aria-labelledby="popup-message-text"
          tabIndex={0}
          onClick={this.close}
          onKeyDown={event => {
            // In a link it is followed.
            if (event.target !== event.currentTarget) return
            if (event.key !== 'Enter' && event.key !== ' ') return
            event.preventDefault() // the space bar would scroll the page
            this.close()
          }}
          onPointerDown={event => {
            this.touchedX = event.clientX
          }}
          onPointerUp={event => this.release(event)}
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
        {/* The toast's own label names it for scripts; this is what screen readers say. */}
        <div id="popup-message-text" class="pm-unseen" role="alert">
          {title} <Markup text={message} />
        </div>
      </div>
    )
  }
}
