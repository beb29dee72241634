import type { EventRecord } from '../client/records/event'
import { ScrollKeepingList } from '../store-front/scroll-keeping-list'
import { ElementHost } from '../view/element-host'

interface EventsProps {
  merchantId: string
  /** The site's stores, where it has several. */
  associatedMerchants?: readonly object[]
  onEventClick(event: EventRecord): void
  onFilterChange(filter: object): void
}

/** What a store has planned, as an element shows it. */
export function Events(props: EventsProps) {
  const { merchantId, associatedMerchants, onEventClick, onFilterChange } = props
  return (
    <ScrollKeepingList class="pm-page events-page">
      <ElementHost
        name="pm-elements.pm-events"
        inputs={{ merchantId, associatedMerchants, eventClick: onEventClick }}
        events={{ filterChanged: onFilterChange }}
      />
    </ScrollKeepingList>
  )
}
