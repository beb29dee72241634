import { Component, createRef } from 'preact'
import type { EventRecord } from '../client/records/event'
import { catchFocus } from '../pieces/catch-focus'
import { KeptPlace } from '../store-front/kept-place'
import { ElementHost } from '../view/element-host'

interface EventsProps {
  merchantId: string
  /** The site's stores, where it has several. */
  associatedMerchants?: readonly object[]
  onEventClick(event: EventRecord): void
  onFilterChange(filter: object): void
}

/** What a store has planned, as an element shows it. Whoever comes back to it goes on where she was. */
export class Events extends Component<EventsProps> {
  /** How far the list is scrolled. */
  place = 0
  private readonly list = createRef<HTMLDivElement>()
  private keptPlace?: KeptPlace
  /** What led to the event that she opened last. */
  private opened?: Element | null

  override componentDidMount() {
    this.keptPlace = new KeptPlace(
      this.list.current!,
      () => this,
      () => {
        catchFocus(this.opened as HTMLElement)
        this.opened?.scrollIntoView({ block: 'nearest', behavior: 'instant' })
      },
    )
  }

  override componentWillUnmount() {
    this.keptPlace?.end()
  }

  private readonly open = (event: EventRecord) => {
    this.opened = document.activeElement
    this.props.onEventClick(event)
  }

  render({ merchantId, associatedMerchants, onFilterChange }: EventsProps) {
    return (
      <div ref={this.list} class="pm-page events-page">
        <ElementHost
          name="pm-elements.pm-events"
          inputs={{ merchantId, associatedMerchants, eventClick: this.open }}
          events={{ filterChanged: onFilterChange }}
        />
      </div>
    )
  }
}
