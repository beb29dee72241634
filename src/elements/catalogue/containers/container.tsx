import type { ComponentChildren } from 'preact'
import { type ContainerRecord, hasContent } from '../../../client/records/container'
import { OneByOne } from '../../../pieces/one-by-one'
import { Slides } from '../../../pieces/slides'
import { SwipeRow } from '../../../pieces/swipe-row'
import { unheard } from '../../../tools/unheard'
import { actions } from '../../services/actions'
import { isShown, Node } from './node'

interface ContainerProps {
  container?: ContainerRecord
  /** Where the store's products have their pages. */
  storeUrl?: string
}

const NEXT_SLIDE = 4000
/** An arrow lies over this much of a row. */
const ARROW = 64

/** What a store has arranged: a list, a row, tiles or slides of nodes, and more of these inside. */
export function Container({ container, storeUrl }: ContainerProps) {
  const View = container && KINDS[container.type]
  if (!View) return null
  return (
    <section
      class={`pm-container pm-${container.type.replace('_', '-')}`}
      hidden={!hasContent(container, isShown)}
    >
      <Header {...container.params} />
      <View container={container} storeUrl={storeUrl} />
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
          onClick={() => unheard(actions.performActions(steps))}
        >
          Show All
        </button>
      )}
    </div>
  )
}

interface KindProps {
  container: ContainerRecord
  storeUrl?: string
}

function nodesOf({ container, storeUrl }: KindProps): ComponentChildren[] {
  return (container.nodes ?? [])
    .filter(isShown)
    .map(node => <Node node={node} container={container} storeUrl={storeUrl} />)
}

function containersOf({ container, storeUrl }: KindProps): ComponentChildren[] {
  return (container.containers ?? []).map(inner => (
    <Container container={inner} storeUrl={storeUrl} />
  ))
}

const KINDS: Record<string, (props: KindProps) => ComponentChildren> = {
  vertical_list: props => <OneByOne>{[...nodesOf(props), ...containersOf(props)]}</OneByOne>,
  tiles: props => (
    <div class="pm-tiles-row">
      <OneByOne>
        {[...nodesOf(props), ...containersOf(props)].map(tile => (
          <div class="pm-tile">{tile}</div>
        ))}
      </OneByOne>
    </div>
  ),
  horizontal_list: props => (
    <SwipeRow back="Switch to Previous Item" next="Switch to Next Item" keeps={ARROW}>
      <OneByOne>{[...nodesOf(props), ...containersOf(props)]}</OneByOne>
    </SwipeRow>
  ),
  slider({ container }) {
    const nodes = nodesOf({ container })
    return (
      <Slides label={container.params?.title} every={nodes.length > 1 ? NEXT_SLIDE : undefined}>
        {nodes.length ? nodes : containersOf({ container })}
      </Slides>
    )
  },
}
