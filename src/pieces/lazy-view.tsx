import { Component, type ComponentType, createElement, createRef } from 'preact'
import '../tools/late-scripts'
import { redrawForNewScreen } from '../view/redraw'
import { NotLoaded } from './not-loaded'
import { recoverFocusIn } from './recover-focus'
import { Skeleton } from './skeleton'

export type LazyView<Props> = ComponentType<Props> & {
  /** Loads the view's script before the view is needed. */
  load(): void
  /** The view itself, once its script has loaded. */
  loadedView?: ComponentType<Props>
}

/**
 * Makes a view whose script loads when the view first renders, or earlier by `load`.
 *
 *     const PaymentScreen = lazyView(async () => (await import('./payment-screen')).PaymentScreen)
 *
 * The returned view can be used like any other: as a screen, as a part of a screen or as a custom element.
 */
export function lazyView<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
): LazyView<Props> {
  let isLoading = false
  let hasFailed = false

  async function loadOnce() {
    if (isLoading || LazyView.loadedView) return
    isLoading = true
    hasFailed = false
    try {
      LazyView.loadedView = await load()
    } catch (failure) {
      console.error(failure)
      hasFailed = true
    }
    isLoading = false
    redrawForNewScreen()
  }

  class LazyView extends Component<Props> {
    static loadedView?: ComponentType<Props>
    static readonly load = () => void loadOnce()
    private readonly placeholder = createRef<HTMLDivElement>()

    /** Before the first render: if an earlier load has failed, the view loads again, and shows no error yet. */
    override componentWillMount() {
      LazyView.load()
    }

    override getSnapshotBeforeUpdate() {
      const { current } = this.placeholder
      return current?.contains(document.activeElement) ? current.parentElement : null
    }

    /** If the focus was in the placeholder, it moves to the title of the loaded view. */
    override componentDidUpdate(_before: Props, _state: object, container: Element | null) {
      recoverFocusIn(container)
    }

    render(props: Props) {
      if (LazyView.loadedView) return createElement(LazyView.loadedView, props)
      return (
        <div ref={this.placeholder} class="pm-late">
          {hasFailed ? (
            <NotLoaded
              title="This didn’t load"
              reason="Your connection may be weak."
              onRetry={LazyView.load}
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

  return LazyView
}
