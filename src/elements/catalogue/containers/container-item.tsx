/*
 * Draws one item of a container in a box sized by `containerItemStyle`, with content that depends
 * on the node's type. Each render measures the outermost container again and derives the width of
 * the surrounding container from it through `getInnerWidth`. Pictures have a component of their
 * own, which picks the address that suits the window, reports taps and views to the backend, and
 * runs the node's actions.
 */
import { Component } from 'preact'
import type { ContainerRecord, NodeRecord } from '../../../client/records/container'
import { shadowAndCorners } from '../../../pieces/node-measures'
import { pictureLoading } from '../../../pieces/picture-loading'
import { inBackground } from '../../../tools/in-background'
import { safeUrl } from '../../../tools/safe-url'
import { productPageUrl } from '../../../tools/store-page-url'
import { Markup } from '../../../view/markup'
import { redraw } from '../../../view/redraw'
import { windowWidth } from '../../../view/window-width'
import { actions } from '../../services/actions'
import { backendApi } from '../../services/backend-api'
import { ProductItem } from '../product-item'
import { containerItemStyle } from './container-item-style'
import { getMainContainerWidth } from './main-container-width'

/** Calculates a container's inner width from the width of the page's outermost container. */
export type GetInnerWidth = (mainWidth: number) => number

interface ContainerItemProps {
  node: NodeRecord
  container: ContainerRecord
  /**
   * Needed only for the link to a product's page.
   */
  storeUrl?: string
  /** The inner width of the container around this item. */
  getInnerWidth: GetInnerWidth
}

/**
 * Whether the custom element `<pm-elements.container>` can show this item. Of others, like events, it shows only
 * an empty box.
 */
export function isSupportedNode(node?: NodeRecord | null): boolean {
  // A null node, or one without a type, isn't supported. These types match the branches in
  // `ContainerItem.render`, so a new type belongs in both places.
  return ['image', 'product', 'text'].includes(node?.type ?? '')
}

/** Shows an item of a container: a picture, a text or a product. */
export class ContainerItem extends Component<ContainerItemProps> {
  /**
   * The width that the last render measured. If it is still 0 after mounting, `componentDidMount`
   * renders once more.
   */
  private mainContainerWidth = 0

  override componentDidMount() {
    window.addEventListener('resize', redraw)
    // The outermost container has a width only after its first items have rendered, so these render again.
    if (!this.mainContainerWidth) this.forceUpdate()
  }

  override componentWillUnmount() {
    window.removeEventListener('resize', redraw)
  }

  render({ node, container, storeUrl, getInnerWidth }: ContainerItemProps) {
    this.mainContainerWidth = getMainContainerWidth()
    const nodeStyle = containerItemStyle(
      node,
      container,
      windowWidth(),
      getInnerWidth(this.mainContainerWidth),
    )
    return (
      <div class={`pm-node pm-node-${node.type}`} style={nodeStyle}>
        {node.type === 'image' && <ImageItem node={node} />}
        {node.type === 'text' && <Markup text={node.params?.text} />}
        {node.type === 'product' && (
          <ProductItem
            product={node.params?.product}
            productUrl={productPageUrl(storeUrl, node.params?.product?.id)}
          />
        )}
      </div>
    )
  }
}

/**
 * A window of exactly 900 px still matches. This limit only selects the picture's address;
 * `desktop_width` has its own, lower limit in the size calculation.
 */
const PHONE_QUERY = '(max-width: 900px)'
/** A picture counts as seen this long after it has loaded. */
const SEEN_AFTER_MS = 1000

class ImageItem extends Component<{ node: NodeRecord }> {
  /**
   * Kept in a field because the listener must be removed from the same object to which it was
   * added. `matches` is read anew in each render.
   */
  private readonly phoneQuery = matchMedia(PHONE_QUERY)
  /** Analytics count each picture as seen only once. */
  private readonly reportedPictureIds = new Set<string | undefined>()
  /**
   * The address whose picture has loaded, not just a flag: when the address changes, the new
   * picture goes without the class `loaded` until its own load event.
   */
  private loadedSrc?: string

  override componentDidMount() {
    this.phoneQuery.addEventListener('change', redraw)
  }

  override componentWillUnmount() {
    this.phoneQuery.removeEventListener('change', redraw)
  }

  /**
   * Handles a failed request here, so callers needn't wait or catch. A lost click is logged, a
   * lost view is dropped silently.
   */
  private sendStat(event: 'node_clicked' | 'node_viewed', { type, params }: NodeRecord) {
    const details = { node_type: type, node_params: params }
    backendApi.sendEventStat('ContainersWidget', event, details).catch(failure => {
      if (event === 'node_clicked') console.error('Failed tracking node click', failure)
    })
  }

  private onTap(node: NodeRecord) {
    // Not awaited, so the node's actions don't wait for the statistics.
    this.sendStat('node_clicked', node)
    inBackground(actions.performActions(node.actions))
  }

  private onLoaded(address: string | undefined, node: NodeRecord) {
    this.loadedSrc = address
    this.forceUpdate()
    if (!node.params.track_views) return
    // The id is checked when the time is up, not when the picture loads. If the phone and desktop
    // pictures of one node both load within a second, two timers run, but the second finds the id
    // and reports nothing. Pictures without an id share the entry `undefined`.
    setTimeout(() => {
      if (this.reportedPictureIds.has(node.params.id)) return
      this.reportedPictureIds.add(node.params.id)
      this.sendStat('node_viewed', node)
    }, SEEN_AFTER_MS)
  }

  render({ node }: { node: NodeRecord }) {
    const style = shadowAndCorners(node.params)
    const { title, show_title, show_placeholder, image_url, desktop_image_url } = node.params ?? {}
    // Above 900 px the desktop picture wins if there is one, otherwise `image_url` is used. Up to
    // 900 px only `image_url` counts, even if just a desktop picture is set. Without an address,
    // no `<img>` renders.
    const address = safeUrl((!this.phoneQuery.matches && desktop_image_url) || image_url)
    // A title shown as a caption leaves `alt` empty, so that screen readers don't read it twice. A
    // title that isn't shown becomes the `alt` text instead.
    const caption = show_title && title
    return (
      <button type="button" class="pm-image-node" onClick={() => this.onTap(node)}>
        {show_placeholder && (
          <span class="pm-image-placeholder" style={style}>
            <i class="fa" />
          </span>
        )}
        {address && (
          <img
            key={address}
            class={this.loadedSrc === address ? 'loaded' : ''}
            loading={pictureLoading()}
            src={address}
            alt={caption ? '' : (title ?? '')}
            style={style}
            onLoad={() => this.onLoaded(address, node)}
          />
        )}
        {caption && <span class="pm-image-title">{title}</span>}
      </button>
    )
  }
}
