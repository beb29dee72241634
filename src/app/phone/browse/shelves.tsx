import { type ContainerRecord, hasContent } from '../../../client/records/container'
import { NotLoaded } from '../../../pieces/not-loaded'
import { PlaceholderPage } from '../../../pieces/placeholder-page'
import { isSupportedNode } from '../../../products/containers/container-node'
import { ContainerView } from '../../../products/containers/container-view'

interface ShelvesProps {
  container?: ContainerRecord
  isComing: boolean
  /** Why there are none, in words. */
  failure?: string
  onRetry(): void
}

/** What a store has arranged, on a screen of its own. */
export function Shelves({ container, isComing, failure, onRetry }: ShelvesProps) {
  if (failure)
    return <NotLoaded title="The shelves didn’t load" reason={failure} onRetry={onRetry} />
  if (isComing) return <ShelvesToCome />
  if (container && hasContent(container, isSupportedNode))
    return <ContainerView container={container} />
  return <PlaceholderPage icon="fa-frown" title="We are out of stock!" subTitle="Try again later" />
}

/** A banner, a title and two bottles. */
function ShelvesToCome() {
  return (
    <div class="app-home-waiting" aria-busy="true">
      <div class="pm-skeleton" />
      <div class="pm-skeleton" />
      <div class="pm-skeleton" />
      <div class="pm-skeleton" />
    </div>
  )
}
