import { Component } from 'preact'
import type { GeocodedPlace } from '../../outside/maps/places'
import { AddressSearch } from '../../pieces/address-search'
import { openLayer } from '../../pieces/layer'

const BELOW_LINE = 2

/** Asks for an address, below the element that is given or else in the middle. */
export function askForAddress(below?: Element | null): Promise<GeocodedPlace | undefined> {
  return new Promise(resolve => {
    const settle = (place?: GeocodedPlace) => {
      close()
      resolve(place)
    }
    const top = below && below.getBoundingClientRect().bottom + BELOW_LINE
    const close = openLayer(() => <AddressDialog top={top ?? undefined} onDone={settle} />, {
      className: 'address-selector-dialog-container',
      closesOnOutsideTap: true,
      onDismiss: settle,
    })
  })
}

interface AddressDialogProps {
  /** Where it begins in the window. */
  top?: number
  onDone(place?: GeocodedPlace): void
}

class AddressDialog extends Component<AddressDialogProps> {
  private place?: GeocodedPlace

  render({ top, onDone }: AddressDialogProps) {
    return (
      <div
        class="pm-popup address-dialog"
        role="dialog"
        aria-modal="true"
        aria-label="Change address"
        tabIndex={-1}
        style={top === undefined ? undefined : { '--pm-top': `${top}px` }}
      >
        <div class="pm-popup-body">
          <AddressSearch
            label="Enter your address"
            limits={{ country: 'US' }}
            data-autofocus
            onPlace={place => {
              this.place = place
            }}
          />
        </div>
        <div class="pm-popup-buttons">
          <button type="button" class="button-stable" onClick={() => onDone()}>
            Cancel
          </button>
          <button
            type="button"
            class="pm-btn"
            disabled={!this.place}
            onClick={() => onDone(this.place)}
          >
            Set
          </button>
        </div>
      </div>
    )
  }
}
