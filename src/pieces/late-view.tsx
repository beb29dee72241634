import { Component, type ComponentType, createElement, createRef } from 'preact'
import '../tools/late-scripts'
import { refreshBetweenFrames } from '../view/refresh'
import { NotLoaded } from './not-loaded'
import { recoverFocusIn } from './recover-focus'
import { Skeleton } from './skeleton'

export type LateView<Props> = ComponentType<Props> & {
  /** Brings it before it is drawn: its shopper is about to need it. */
  bring(): void
  /** The view itself, once it is there. */
  arrived?: ComponentType<Props>
}

/**
 * A view with a script of its own, which comes when the view is first drawn:
 *
 *     const PaymentScreen = lateView(async () => (await import('./payment-screen')).PaymentScreen)
 *
 * It is drawn like any other one, be it a screen, a part of one or a custom element.
 */
export function lateView<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
): LateView<Props> {
  let isComing = false
  let hasFailed = false

  async function bring() {
    if (isComing || LateView.arrived) return
    isComing = true
    hasFailed = false
    try {
      LateView.arrived = await load()
    } catch (failure) {
      console.error(failure)
      hasFailed = true
    }
    isComing = false
    refreshBetweenFrames()
  }

  class LateView extends Component<Props> {
    static arrived?: ComponentType<Props>
    static readonly bring = () => void bring()
    private readonly stead = createRef<HTMLDivElement>()

    override componentDidMount() {
      LateView.bring()
    }

    override getSnapshotBeforeUpdate() {
      const { current } = this.stead
      return current?.contains(document.activeElement) ? current.parentElement : null
    }

    /** Whoever was led here by keyboard goes on in what has come. */
    override componentDidUpdate(_before: Props, _state: object, place: Element | null) {
      recoverFocusIn(place)
    }

    render(props: Props) {
      if (LateView.arrived) return createElement(LateView.arrived, props)
      return (
        <div ref={this.stead} class="pm-late">
          {hasFailed ? (
            <NotLoaded
              title="This didn’t load"
              reason="Your connection may be weak."
              onRetry={LateView.bring}
            />
          ) : (
            <>
              <h2 class="pm-unseen">Loading</h2>
              <Skeleton lines={['40%', '85%', '60%']} />
            </>
          )}
        </div>
      )
    }
  }

  return LateView
}
