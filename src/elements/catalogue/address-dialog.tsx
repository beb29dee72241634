/*
 * Turns the choice of an address into a promise by showing a search in a layer. `askForAddress`
 * passes `finish` to the dialog, which keeps the place found last. Set hands over that place,
 * Cancel hands over nothing, and either way the layer closes before the promise resolves. Storing
 * or showing the address is left to the caller.
 */
import { Component } from 'preact'
import type { GeocodedPlace } from '../../outside/maps/places'
import { AddressSearch } from '../../pieces/address-search'
import { openLayer } from '../../pieces/layer'

const SPACE_ABOVE_PX = 2

/**
 * Opens a dialog that asks for an address, below the given element or else in the middle of the window.
 * Resolves with undefined if the shopper cancels.
 */
export function askForAddress(below?: Element | null): Promise<GeocodedPlace | undefined> {
  return new Promise(resolve => {
    // Reads `close`, which is assigned only once `openLayer` has returned, so nothing may call
    // this while the layer is still being opened.
    const finish = (place?: GeocodedPlace) => {
      close()
      resolve(place)
    }
    // Measured once, relative to the window: an element whose bottom is at 120 px gives 122. For a
    // null element the result is null, which `?? undefined` evens out, so that the dialog's check
    // for undefined leaves `--pm-top` unset.
    const top = below && below.getBoundingClientRect().bottom + SPACE_ABOVE_PX
    const close = openLayer(() => <AddressDialog top={top ?? undefined} onDone={finish} />, {
      className: 'address-selector-dialog-container',
      closesOnOutsideTap: true,
      onDismiss: finish,
    })
  })
}

interface AddressDialogProps {
  /** The dialog's top in the window, in px. */
  top?: number
  onDone(place?: GeocodedPlace): void
}

class AddressDialog extends Component<AddressDialogProps> {
  /**
   * What the search reported last. Set stays disabled as long as this is empty.
   */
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
            placeFilter={{ country: 'US' }}
            data-autofocus
            onPlaceChosen={place => {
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
