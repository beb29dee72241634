import { service } from '../tools/service'
import { runLater } from '../view/run-later'
import { openLayer } from './layer'

const LONGEST = 15_000

/** The page's one spinner: it keeps no count, any `stop` hides it. */
class SpinnerService {
  private hide?: () => void
  private forget?: () => void

  /** A forgotten `stop` must not block the page, so the spinner hides itself after `interval` ms. */
  start(interval?: number) {
    this.hide ??= openLayer(SpinnerView, { className: 'pm-spinner-layer', onTop: true })
    this.forget?.()
    this.forget = runLater(interval || LONGEST, () => this.stop())
  }

  stop() {
    this.forget?.()
    this.hide?.()
    this.hide = undefined
  }
}

export const spinner = service(() => new SpinnerService())

function SpinnerView() {
  return (
    <div role="status" aria-label="Loading" tabIndex={-1}>
      <Spinner />
    </div>
  )
}

/** Also stands by itself, in a button or in place of what is being loaded. */
export function Spinner() {
  return (
    <span class="spinner">
      <svg viewBox="0 0 50 50" width="50" height="50" aria-hidden="true">
        <circle cx="25" cy="25" r="20" fill="none" stroke-width="5" opacity=".2" />
        <path d="M25 5a20 20 0 0 1 20 20" fill="none" stroke-width="5" stroke-linecap="round" />
      </svg>
    </span>
  )
}
