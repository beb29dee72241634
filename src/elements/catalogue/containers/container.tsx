import type { ComponentChildren } from 'preact'
import { type ContainerRecord, hasContent } from '../../../client/records/container'
import { containerStyle, contentWidth } from '../../../pieces/container-measures'
import { RenderGradually } from '../../../pieces/render-gradually'
import { Slides } from '../../../pieces/slides'
import { SwipeRow } from '../../../pieces/swipe-row'
import { inBackground } from '../../../tools/in-background'
import { windowWidth } from '../../../view/window-width'
import { actions } from '../../services/actions'
import { ContainerItem, type GetInnerWidth, isSupportedNode } from './container-item'

interface ContainerProps {
  container?: ContainerRecord
  /** The URL of the store's shop, for links to products. */
  storeUrl?: string
  /** The surrounding container. Undefined for the outermost container. */
  parent?: { type: ContainerRecord['type']; getInnerWidth: GetInnerWidth }
}

const SLIDE_TIME_MS = 4000
/** How much of a row an arrow covers. */
const ARROW_WIDTH_PX = 64

/**
 * Shows a container: a block of a page that the store has put together. It is a list, a row, tiles or slides.
 * It contains items, which are pictures, texts or products, or more containers.
 */
export function Container({ container, storeUrl, parent }: ContainerProps) {
  const View = container && VIEW_BY_TYPE[container.type]
  if (!View) return null
  const params = container.params ?? {}
  const getInnerWidth = (mainWidth: number) =>
    parent
      ? contentWidth(params, parent.type, windowWidth(), parent.getInnerWidth(mainWidth))
      : mainWidth
  return (
    <section
      class={`pm-container pm-${container.type.replace('_', '-')}`}
      style={parent && containerStyle(params, parent.type, windowWidth())}
      hidden={!hasContent(container, isSupportedNode)}
    >
      <Header {...params} />
      <View container={container} storeUrl={storeUrl} getInnerWidth={getInnerWidth} />
    </section>
  )
}

function Header({ show_container_title, title, actions: steps }: ContainerRecord['params'] & {}) {
  const canShowAll = Array.isArray(steps) && steps.length > 0
  if (!show_container_title || !(title || canShowAll)) return null
  return (
    <div class="pm-head">
      <h2 class="pm-primary-color">{title}</h2>
      {canShowAll && (
        <button
          type="button"
          class="pm-clear-button"
          onClick={() => inBackground(actions.performActions(steps))}
        >
          Show All
        </button>
      )}
    </div>
  )
}

interface ViewProps {
  container: ContainerRecord
  storeUrl?: string
  getInnerWidth: GetInnerWidth
}

/** Renders all items, also those that are empty boxes: the others stay in the places that the store has chosen. */
function renderItems({ container, storeUrl, getInnerWidth }: ViewProps): ComponentChildren[] {
  return (container.nodes ?? [])
    .filter(Boolean)
    .map(node => (
      <ContainerItem
        node={node}
        container={container}
        storeUrl={storeUrl}
        getInnerWidth={getInnerWidth}
      />
    ))
}

function renderContainers({ container, storeUrl, getInnerWidth }: ViewProps): ComponentChildren[] {
  const parent = { type: container.type, getInnerWidth }
  return (container.containers ?? []).map(inner => (
    <Container container={inner} storeUrl={storeUrl} parent={parent} />
  ))
}

/**
 * Whether the inner containers are columns with widths of their own, like halves of a page. Otherwise they
 * are tiles, which can be swiped.
 */
function containsColumns({ containers }: ContainerRecord) {
  return containers?.some(({ params }) => params?.width || params?.desktop_width)
}

function Row({ children }: { children: ComponentChildren }) {
  return (
    <SwipeRow
      backLabel="Switch to Previous Item"
      nextLabel="Switch to Next Item"
      keptInViewPx={ARROW_WIDTH_PX}
    >
      <RenderGradually>{children}</RenderGradually>
    </SwipeRow>
  )
}

const VIEW_BY_TYPE: Record<string, (props: ViewProps) => ComponentChildren> = {
  vertical_list: props => (
    <RenderGradually>{[...renderItems(props), ...renderContainers(props)]}</RenderGradually>
  ),
  tiles(props) {
    const nodes = renderItems(props)
    const containers = renderContainers(props)
    const hasColumns = containsColumns(props.container)
    const tiles = hasColumns ? nodes : [...nodes, ...containers]
    return (
      <>
        {tiles.length > 0 && (
          <Row>
            {tiles.map(tile => (
              <div class="pm-tile">{tile}</div>
            ))}
          </Row>
        )}
        {hasColumns && (
          <div class="pm-columns">
            <RenderGradually>{containers}</RenderGradually>
          </div>
        )}
      </>
    )
  },
  horizontal_list: props => <Row>{[...renderItems(props), ...renderContainers(props)]}</Row>,
  slider({ container, getInnerWidth }) {
    const nodes = renderItems({
      container: { ...container, nodes: container.nodes?.filter(isSupportedNode) },
      getInnerWidth,
    })
    return (
      <Slides
        label={container.params?.title}
        advanceEveryMs={nodes.length > 1 ? SLIDE_TIME_MS : undefined}
      >
        {nodes.length ? nodes : renderContainers({ container, getInnerWidth })}
      </Slides>
    )
  },
}
