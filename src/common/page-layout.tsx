import { Component, type ComponentChildren, createRef } from 'preact'
import { inBackground } from '../tools/in-background'
import { StoreHeader } from './store-header'
import { watchHeight } from './watch-height'

interface PageLayoutProps {
  /** Has the widget's settings, and sends calls to the merchant's page. */
  controller: {
    getWidgetParam(name: 'show_header' | 'enable_dynamic_height'): boolean | undefined
    makeCall(operation: 'innerHeightChanged', pixels: number): Promise<unknown>
    close(): void
  }
  /** The store whose name is in the header. */
  merchantId?: string
  onGoBack?(): void
  children: ComponentChildren
}

/**
 * The layout of several widgets: the content, below a header if `show_header` is set. The content scrolls,
 * unless the widget's frame is always as high as the content (`enable_dynamic_height`).
 */
export class PageLayout extends Component<PageLayoutProps> {
  private readonly root = createRef<HTMLDivElement>()
  private stopWatchingHeight = () => {}

  override componentDidMount() {
    const { controller } = this.props
    this.stopWatchingHeight = watchHeight(this.root.current!, height =>
      inBackground(controller.makeCall('innerHeightChanged', height)),
    )
  }

  override componentWillUnmount() {
    this.stopWatchingHeight()
  }

  render({ controller, merchantId, onGoBack, children }: PageLayoutProps) {
    const growsWithContent = controller.getWidgetParam('enable_dynamic_height')
    return (
      <div ref={this.root} class={growsWithContent ? '' : 'pm-screen'}>
        {controller.getWidgetParam('show_header') && merchantId && (
          <StoreHeader
            key={merchantId}
            merchantId={merchantId}
            onGoBack={onGoBack}
            onClose={() => controller.close()}
          />
        )}
        <div class={growsWithContent ? '' : 'pm-content'}>{children}</div>
      </div>
    )
  }
}
