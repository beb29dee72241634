import { lazyService } from '../tools/lazy-service'
import { runLater } from '../view/run-later'
import { openLayer } from './layer'

const DEFAULT_TIMEOUT_MS = 15_000

/** One `stop` hides the spinner, however often `start` was called before. */
class SpinnerService {
  private hide?: () => void
  private cancelTimer?: () => void

  /** The spinner hides itself after `interval` ms, so that a missing `stop` doesn't block the page. */
  start(interval?: number) {
    this.hide ??= openLayer(PageSpinner, { className: 'pm-spinner-layer', staysOnTop: true })
    this.cancelTimer?.()
    this.cancelTimer = runLater(interval || DEFAULT_TIMEOUT_MS, () => this.stop())
  }

  stop() {
    this.cancelTimer?.()
    this.hide?.()
    this.hide = undefined
  }
}

/** The spinner that covers the whole page. For a single turning circle, use `SpinnerIcon`. */
export const spinner = lazyService(() => new SpinnerService())

function PageSpinner() {
  return (
    <div role="status" aria-label="Loading" tabIndex={-1}>
      <SpinnerIcon />
    </div>
  )
}

/** The turning circle alone, for a button or in place of content that is loading. */
export function SpinnerIcon() {
  return (
    <span class="spinner">
      <svg viewBox="0 0 50 50" width="50" height="50" aria-hidden="true">
        <circle cx="25" cy="25" r="20" fill="none" stroke-width="5" opacity=".2" />
        <path d="M25 5a20 20 0 0 1 20 20" fill="none" stroke-width="5" stroke-linecap="round" />
      </svg>
    </span>
  )
}
