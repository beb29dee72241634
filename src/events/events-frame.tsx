/*
 * Surrounds the event screens with an optional store header and the cart news, and reports its own
 * height to the embedding page. Watching starts after mounting, when the element exists, and ends
 * on unmounting.
 */
import { Component, createRef } from 'preact'
import { StoreHeader } from '../common/store-header'
import { watchHeight } from '../common/watch-height'
import { CartNews } from '../store-front/cart-news'
import { unheard } from '../tools/unheard'
import { Outlet } from '../view/outlet'
import type { EventsController } from './events-controller'

interface EventsFrameProps {
  page: EventsController
  merchantId?: string
}

/** What stands around the events in a merchant's page: a panel's header, or the page itself. */
export class EventsFrame extends Component<EventsFrameProps> {
  private readonly frame = createRef<HTMLDivElement>()
  /**
   * Does nothing until mounting replaces it with the function that ends the watch.
   */
  private stopWatching = () => {}

  override componentDidMount() {
    const { page } = this.props
    this.stopWatching = watchHeight(this.frame.current!, height =>
      unheard(page.makeCall('innerHeightChanged', height)),
    )
  }

  override componentWillUnmount() {
    this.stopWatching()
  }

  /**
   * The header needs both the parameter and a `merchantId`. Its key makes Preact build a new
   * header when the store changes, instead of reusing the old one's state.
   */
  render({ page, merchantId }: EventsFrameProps) {
    // With dynamic height, both the frame and its content go without their layout classes.
    const isGrowing = page.getWidgetParam('enable_dynamic_height')
    return (
      <div ref={this.frame} class={isGrowing ? '' : 'pm-screen'}>
        {page.getWidgetParam('show_header') && merchantId && (
          <StoreHeader
            key={merchantId}
            merchantId={merchantId}
            onGoBack={page.goBackFunc}
            onClose={() => page.close()}
          />
        )}
        <div class={isGrowing ? '' : 'pm-content'}>
          <Outlet states={page.states} />
        </div>
        <CartNews />
      </div>
    )
  }
}
