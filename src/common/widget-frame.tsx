import { Component, type ComponentChildren, createRef } from 'preact'
import { inBackground } from '../tools/in-background'
import { StoreHeader } from './store-header'
import { watchHeight } from './watch-height'

interface WidgetFrameProps {
  /** The page's controller. */
  page: {
    getWidgetParam(name: 'show_header' | 'enable_dynamic_height'): boolean | undefined
    makeCall(operation: 'innerHeightChanged', pixels: number): Promise<unknown>
    close(): void
  }
  /** Whose name a panel has at its top. */
  merchantId?: string
  onGoBack?(): void
  children: ComponentChildren
}

/**
 * What stands around a page's content on a merchant's page: a panel with its header, or nothing where it
 * is a part of that page and grows with its content.
 */
export class WidgetFrame extends Component<WidgetFrameProps> {
  private readonly frame = createRef<HTMLDivElement>()
  private stopWatching = () => {}

  override componentDidMount() {
    const { page } = this.props
    this.stopWatching = watchHeight(this.frame.current!, height =>
      inBackground(page.makeCall('innerHeightChanged', height)),
    )
  }

  override componentWillUnmount() {
    this.stopWatching()
  }

  render({ page, merchantId, onGoBack, children }: WidgetFrameProps) {
    const isGrowing = page.getWidgetParam('enable_dynamic_height')
    return (
      <div ref={this.frame} class={isGrowing ? '' : 'pm-screen'}>
        {page.getWidgetParam('show_header') && merchantId && (
          <StoreHeader
            key={merchantId}
            merchantId={merchantId}
            onGoBack={onGoBack}
            onClose={() => page.close()}
          />
        )}
        <div class={isGrowing ? '' : 'pm-content'}>{children}</div>
      </div>
    )
  }
}
