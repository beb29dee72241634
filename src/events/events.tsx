import type { EventRecord } from '../client/records/event'
import { ScrollKeepingList } from '../store-front/scroll-keeping-list'
import { ElementHost } from '../view/element-host'

interface EventsProps {
  merchantId: string
  /** All stores of the site, if it has several. */
  associatedMerchants?: readonly object[]
  onEventClick(event: EventRecord): void
  onFilterChange(filter: object): void
}

/** The list of a store's events, shown by a custom element. */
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
