import { type ContainerRecord, hasContent } from '../../../client/records/container'
import { NotLoaded } from '../../../pieces/not-loaded'
import { PlaceholderPage } from '../../../pieces/placeholder-page'
import { isSupportedNode } from '../../../products/containers/container-item'
import { ContainerView } from '../../../products/containers/container-view'

interface ShelvesProps {
  /** The products and banners on the shelves, as the backend describes them. */
  content?: ContainerRecord
  isLoading: boolean
  /** Why the shelves didn't load, as a text for the shopper. */
  failure?: string
  onRetry(): void
}

/** Shows the products and banners that the store has arranged, or a message if there are none. */
export function Shelves({ content, isLoading, failure, onRetry }: ShelvesProps) {
  if (failure)
    return <NotLoaded title="The shelves didn’t load" reason={failure} onRetry={onRetry} />
  if (isLoading) return <LoadingShelves />
  if (content && hasContent(content, isSupportedNode)) return <ContainerView container={content} />
  return <PlaceholderPage icon="fa-frown" title="We are out of stock!" subTitle="Try again later" />
}

/** Placeholders for a banner, a title and two products. */
function LoadingShelves() {
  return (
    <div class="app-home-waiting" aria-busy="true">
      <div class="pm-skeleton" />
      <div class="pm-skeleton" />
      <div class="pm-skeleton" />
      <div class="pm-skeleton" />
    </div>
  )
}
