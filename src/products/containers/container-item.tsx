import { Component } from 'preact'
import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { failureCode } from '../../client/failure-text'
import { orvix } from '../../client/orvix'
import type { NodeRecord } from '../../client/records/container'
import { actionsService } from '../../common/actions-service'
import { FixedAriaLabelButton } from '../../pieces/fixed-aria-label-button'
import { phoneOrDesktopParam, shadowAndCorners } from '../../pieces/node-measures'
import { pictureLoading } from '../../pieces/picture-loading'
import { titleCase } from '../../tools/capitalize'
import { inBackground } from '../../tools/in-background'
import type { PublicText } from '../../tools/public-text'
import { safeUrl } from '../../tools/safe-url'
import { Markup } from '../../view/markup'
import { windowWidth } from '../../view/window-width'
import { ProductTile } from '../product-tile'

interface ContainerItemProps {
  node: NodeRecord
  /** The titles of the containers around this item, for statistics. */
  containerTitles: readonly string[]
  storeUrl?: string
}

const SUPPORTED_TYPES = ['button', 'event', 'image', 'input', 'product', 'text']

/** Whether an item can be shown: it isn't empty, and this code knows its type. */
export function isSupportedNode({ type, params }: NodeRecord): boolean {
  return (
    Boolean(params) &&
    SUPPORTED_TYPES.includes(type) &&
    (type !== 'product' || Boolean(params.product))
  )
}

/** An item counts as viewed in the statistics this long after it has appeared. */
const VIEWED_AFTER_MS = 1000

/** An item that a store has placed on a page. A tap on a picture, text or button performs its actions. */
export class ContainerItem extends Component<ContainerItemProps> {
  override componentDidMount() {
    const { node } = this.props
    if (node.type && node.params.track_views)
      setTimeout(() => inBackground(this.report('node_viewed', node)), VIEWED_AFTER_MS)
  }

  private report(
    event: 'node_viewed' | 'node_clicked',
    { type, params }: NodeRecord,
    extra?: object,
  ) {
    const details = { node_type: type, node_params: params, ...extra }
    return orvix().widgetStat.event('MobileAppWidget', event, details)
  }

  private readonly onNodeClick = () => {
    const { node, containerTitles } = this.props
    try {
      inBackground(this.report('node_clicked', node, { node_path: containerTitles }))
    } catch (failure) {
      const message =
        `Failed sending node click event: '${node.params.title}' - '${failureCode(failure)}'` as PublicText
      tracker().trackException(message)
      console.error(message)
    }
    inBackground(actionsService().performActions(node.actions))
  }

  render({ node, storeUrl }: ContainerItemProps) {
    const { params } = node
    switch (node.type) {
      case 'button':
        return (
          <button type="button" class="pm-btn" onClick={this.onNodeClick}>
            <Markup text={params.text} />
          </button>
        )
      case 'text':
        return node.actions?.length ? (
          <button type="button" class="container-text" onClick={this.onNodeClick}>
            <Markup text={params.text} />
          </button>
        ) : (
          // Taps on a text without actions are counted too: they show the store where shoppers expect a link.
          // biome-ignore lint/a11y: the click is only counted, so shoppers with a keyboard miss nothing
          <div onClick={this.onNodeClick}>
            <Markup text={params.text} />
          </div>
        )
      case 'input':
        return (
          <input
            id={params.input_id}
            class="pm-input pm-primary-color"
            required
            aria-label={params.input_placeholder}
            placeholder={params.input_placeholder}
            value={params.input_value ?? ''}
            onInput={event => {
              params.input_value = event.currentTarget.value
            }}
          />
        )
      case 'product':
        return <ProductTile product={params.product!} storeUrl={storeUrl} />
      case 'image':
        return <PictureTile node={node} onTap={this.onNodeClick} />
      case 'event':
        return <PictureTile node={node} onTap={this.onNodeClick} isEvent />
    }
    return null
  }
}

interface PictureTileProps {
  node: NodeRecord
  isEvent?: boolean
  onTap(): void
}

/** The tile of a category or an event: a picture with its title. */
class PictureTile extends Component<PictureTileProps> {
  private loadedImageUrl?: string

  render({ node, isEvent, onTap }: PictureTileProps) {
    const { params } = node
    const { title, show_title, show_placeholder, banner_text, border_radius } = params
    const imageUrl = phoneOrDesktopParam(params, 'image_url', windowWidth()) as string | undefined
    // Written into the record for the statistics, which report the whole record.
    params.current_image_url = imageUrl
    const style = shadowAndCorners(params)
    const caption = show_title && typeof title === 'string' ? title : ''
    const timeText = isEvent && formatEventTime(params)
    const isLoaded = imageUrl !== undefined && this.loadedImageUrl === imageUrl
    const kind = isEvent ? 'event-tile' : 'browse-category'
    const hasHeight = Boolean(phoneOrDesktopParam(params, 'height', windowWidth()))
    return (
      <FixedAriaLabelButton
        fixedAriaLabel={`${kind}-button`}
        class={`${kind} ${border_radius ? '' : 'rounded'} ${hasHeight ? 'has-height' : ''}`}
        onClick={onTap}
      >
        {show_placeholder && !isLoaded && (
          <span class="category-placeholder" style={style}>
            {!caption && title}
          </span>
        )}
        {imageUrl && (
          <img
            class={isLoaded ? (isEvent ? 'event-image-loaded' : 'category-image-loaded') : ''}
            loading={pictureLoading()}
            src={safeUrl(imageUrl)}
            alt={caption ? '' : (title ?? '')}
            style={style}
            onLoad={() => {
              this.loadedImageUrl = imageUrl
              this.forceUpdate()
            }}
          />
        )}
        {isEvent && banner_text && <strong class="pm-badge">{banner_text}</strong>}
        {(caption || timeText) && (
          <span class="category-title" style={style}>
            {isEvent ? titleCase(caption) : caption}
            {timeText && <small>{timeText}</small>}
          </span>
        )}
      </FixedAriaLabelButton>
    )
  }
}

/** Like "February 1, 2027 6:00PM - 8:30PM", with a second date if the event ends on another day. */
function formatEventTime({ start_time, end_time }: NodeRecord['params']): string {
  const [start, end] = [new Date(start_time ?? ''), new Date(end_time ?? '')]
  if (Number.isNaN(+start)) return ''
  const day = start.toLocaleDateString('en-US', { dateStyle: 'long' })
  // A phone has space only for the first date.
  if (windowWidth() <= 480) return day
  const formatHour = (time: Date) =>
    time.toLocaleTimeString('en-US', { hour: 'numeric', minute: '2-digit' }).replace(/\s/, '')
  const startText = `${day} ${formatHour(start)}`
  if (Number.isNaN(+end)) return startText
  const isOneDay = start.toDateString() === end.toDateString()
  const lastDay = end.toLocaleDateString('en-US', { month: 'long', day: 'numeric' })
  return `${startText} - ${isOneDay ? '' : `${lastDay} `}${formatHour(end)}`
}
