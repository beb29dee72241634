/*
 * Lets the shopper pick one of a store's delivery areas and shows its cost above a map. The chosen
 * area is the only state: the buttons set it, and it decides both the cost text and which outlines
 * the map gets. With no choice made, the map gets all areas and no cost is shown. Phones get the
 * same parts in another order, with a heading.
 */
import { Component } from 'preact'
import type { DeliveryArea, MerchantRecord } from '../../client/records/merchant'
import { positionOfStore } from '../../outside/maps/position-of-store'
import { deliveryAreasOf, deliveryCostText } from './delivery-area'
import { SingleStoreMap } from './single-store-map'

interface DeliveryAreasProps {
  merchant: MerchantRecord
  isMobile?: boolean
}

/**
 * A map with a store and its delivery areas, and what a delivery costs. For another store, the parent has to
 * set another `key`.
 */
export class DeliveryAreas extends Component<DeliveryAreasProps> {
  /**
   * Read once, when the component is created, so that the chosen area stays one of these same
   * objects.
   */
  private readonly areas = deliveryAreasOf(this.props.merchant)
  /**
   * A single area is chosen from the start, so its cost shows although there are no buttons.
   */
  private chosenArea?: DeliveryArea = this.areas.length === 1 ? this.areas[0] : undefined

  /**
   * Without an argument, this goes back to showing all areas.
   */
  private chooseArea(area?: DeliveryArea) {
    this.chosenArea = area
  }

  render({ merchant, isMobile }: DeliveryAreasProps) {
    const { areas, chosenArea } = this
    // Without a position the map is left out, but the cost text can still appear.
    const position = positionOfStore(merchant)
    const hasChoice = areas.length > 1
    const buttons = hasChoice && (
      // biome-ignore lint/a11y/useSemanticElements: a fieldset brings a frame of its own
      <div class="area-buttons" role="group" aria-label="Delivery Areas">
        {!isMobile && this.renderButton('All')}
        {areas.map((area, index) => this.renderButton(String(index + 1), area))}
      </div>
    )
    // The status element stays in place even when empty, because screen readers announce changes
    // inside an existing live region more reliably.
    const map = (
      <div class="area-map">
        <div role="status">
          {chosenArea && <p class="area-terms">{deliveryCostText(chosenArea)}</p>}
        </div>
        {position && (
          <SingleStoreMap
            merchant={merchant}
            position={position}
            areas={chosenArea ? [chosenArea] : areas}
          />
        )}
      </div>
    )
    if (!isMobile)
      return (
        <section class="delivery-areas">
          {buttons}
          {map}
        </section>
      )
    return (
      <section class="delivery-areas">
        <header class="pm-head">
          <h2>
            <i class="fa fa-map" /> {getHeading(merchant, areas)}
          </h2>
          {hasChoice && (
            <button type="button" class="pm-clear-button" onClick={() => this.chooseArea()}>
              Show all
            </button>
          )}
        </header>
        {map}
        {buttons}
      </section>
    )
  }

  private renderButton(name: string, area?: DeliveryArea) {
    // "All" has no area, so it counts as pressed while nothing is chosen.
    const isChosen = this.chosenArea === area
    return (
      <button
        key={name}
        type="button"
        class={isChosen ? 'active' : ''}
        aria-pressed={isChosen}
        onClick={() => this.chooseArea(area)}
      >
        {name}
      </button>
    )
  }
}

function getHeading({ delivery }: MerchantRecord, areas: readonly DeliveryArea[]) {
  if (!delivery) return 'Store Location'
  // One area gives "Delivery Area"; none or several give the plural.
  return `Delivery Area${areas.length === 1 ? '' : 's'}`
}
