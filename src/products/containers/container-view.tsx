import { Component, type ComponentChildren } from 'preact'
import { type ContainerRecord, hasContent } from '../../client/records/container'
import { actionsService } from '../../common/actions-service'
import { containerStyle } from '../../pieces/container-measures'
import { Slides } from '../../pieces/slides'
import { SwipeRow } from '../../pieces/swipe-row'
import { inBackground } from '../../tools/in-background'
import { isPresent } from '../../tools/is-blank'
import { stripMarkup } from '../../tools/strip-markup'
import { Markup } from '../../view/markup'
import { redraw } from '../../view/redraw'
import { runLater } from '../../view/run-later'
import { windowWidth } from '../../view/window-width'
import { ContainerItem, isSupportedNode } from './container-item'
import { containerItemStyle } from './container-item-style'

interface ContainerViewProps {
  container: ContainerRecord
  /** Address of the merchant's page that has the store front. */
  storeUrl?: string
  /** The titles of the containers around this one, from the outermost in. */
  outerTitles?: readonly string[]
  /** The width of the container around this one, if both are equally wide. Saves measuring it again. */
  outerContainerWidth?: number
}

const NEXT_SLIDE_AFTER_MS = 3000

/**
 * Products, pictures and texts that a store has arranged as a list, a row, tiles or slides. The container's
 * record has either such items, called `nodes`, or further containers.
 */
export class ContainerView extends Component<ContainerViewProps> {
  private contentWidth = this.props.outerContainerWidth ?? 0
  /** A long page is drawn one inner container at a time, so that its top appears first. */
  private drawnContainerCount = 1
  private isDrawing = false
  private cancelDrawing = () => {}

  /** Draws the items again when the container gets another width. */
  private readonly resizeObserver = new ResizeObserver(([entry]) => {
    const width = Math.round(entry!.contentRect.width)
    // A hidden page has no width. Its items keep the sizes that they had.
    if (!width || width === this.contentWidth) return
    this.contentWidth = width
    // Drawn at once: otherwise the browser would show the items for a moment in the sizes for the old width.
    this.forceUpdate()
  })

  override componentDidMount() {
    // The items' sizes also depend on the window's width, which can change while the container's width doesn't.
    window.addEventListener('resize', redraw)
    if (this.contentWidth && !this.props.outerContainerWidth) this.forceUpdate()
    this.drawNextContainer()
  }

  override componentDidUpdate() {
    if (!this.isDrawing) this.drawNextContainer()
  }

  override componentWillUnmount() {
    window.removeEventListener('resize', redraw)
    this.resizeObserver.disconnect()
    this.cancelDrawing()
  }

  private drawNextContainer() {
    this.isDrawing = this.drawnContainerCount < (this.props.container.containers?.length ?? 0)
    if (!this.isDrawing) return
    this.cancelDrawing = runLater(0, () => {
      this.drawnContainerCount++
      this.drawNextContainer()
    })
  }

  private readonly observeWidth = (content: Element | null) => {
    if (!content) return
    // Reading the width makes the browser lay out the page. That is slow, so an inner container gets the
    // width from the container around it where it can.
    this.contentWidth ||= Math.round(content.getBoundingClientRect().width)
    this.resizeObserver.observe(content)
  }

  render({ container }: ContainerViewProps) {
    const { type } = container
    const params = container.params ?? {}
    const content = hasContent(container, isSupportedNode) && this.renderContent()
    if (!content) return null
    const canShowAll = isPresent(params.actions)
    return (
      <section class={`container container-${type.replace('_', '-')}`}>
        {params.show_container_title && (params.title || canShowAll) && (
          <div class="pm-head">
            <h2 class="pm-primary-color">
              <Markup text={params.title} />
            </h2>
            {canShowAll && (
              <button
                type="button"
                class="pm-clear-button"
                onClick={() => inBackground(actionsService().performActions(params.actions))}
              >
                Show all
              </button>
            )}
          </div>
        )}
        {content}
      </section>
    )
  }

  private renderContent(): ComponentChildren {
    const { type, nodes } = this.props.container
    const children = nodes?.length ? this.renderItems() : this.renderInnerContainers()
    switch (type) {
      case 'vertical_list':
        return (
          <div ref={this.observeWidth} class="main-container">
            {children}
          </div>
        )
      case 'horizontal_list':
        return (
          <div ref={this.observeWidth} class="main-container horizontal-list">
            <SwipeRow>{children}</SwipeRow>
          </div>
        )
      case 'tiles':
        return (
          <div
            ref={this.observeWidth}
            class={`main-container container-tiles ${nodes?.length ? 'of-nodes' : ''}`}
          >
            {children}
          </div>
        )
      case 'slider':
        return (
          <div ref={this.observeWidth}>
            <Slides
              label={stripMarkup(this.props.container.params?.title)}
              advanceEveryMs={NEXT_SLIDE_AFTER_MS}
            >
              {this.renderItems()}
            </Slides>
          </div>
        )
    }
  }

  /** The titles of the containers around this one, and of this container. */
  private get titlePath(): readonly string[] {
    const { container, outerTitles = [] } = this.props
    const { title } = container.params ?? {}
    return typeof title === 'string' && title ? [...outerTitles, title] : outerTitles
  }

  private renderItems() {
    const { container, storeUrl } = this.props
    const { type, nodes } = container
    return nodes?.filter(isSupportedNode).map((node, position) => (
      // biome-ignore lint/a11y/useAriaPropsSupportedByRole: merchants' scripts find a tile by its label
      <div
        key={position}
        class={`container-node node-${node.type} ${node.params.show_border ? 'bordered' : ''}`}
        style={containerItemStyle(node, type, windowWidth(), this.contentWidth)}
        aria-label={type === 'tiles' ? 'browse-category-tile-item' : undefined}
      >
        <ContainerItem node={node} containerTitles={this.titlePath} storeUrl={storeUrl} />
      </div>
    ))
  }

  private renderInnerContainers() {
    const { container, storeUrl } = this.props
    const { type, containers } = container
    return containers?.slice(0, this.drawnContainerCount).map((inner, position) => {
      const style = containerStyle(inner.params ?? {}, type, windowWidth())
      const isEquallyWide = type === 'vertical_list' && !Object.values(style).some(Boolean)
      return (
        <div key={position} style={style}>
          <ContainerView
            container={inner}
            storeUrl={storeUrl}
            outerTitles={this.titlePath}
            outerContainerWidth={isEquallyWide ? this.contentWidth : undefined}
          />
        </div>
      )
    })
  }
}
