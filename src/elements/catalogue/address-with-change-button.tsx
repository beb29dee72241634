import { Component, createRef } from 'preact'
import { failureText } from '../../client/failure-text'
import type { GeocodedPlace } from '../../outside/maps/places'
import { Skeleton } from '../../pieces/skeleton'
import { logIfBug } from '../../tools/bugs'
import '../../tools/late-scripts'
import { actions } from '../services/actions'
import { addressManager } from '../services/address-manager'
import { findShopperAddress, onHomeAddressChange } from '../services/shopper-address'
import { ModalLocation } from './modal-location'

interface AddressWithChangeButtonProps {
  /** Without this text, the shopper's address is looked up. */
  initialAddress?: string
  /** A value of `ModalLocation`, as a number or a text. */
  modalLocation?: number | string
  /** Called with an address as text, or with the place that the shopper has chosen. */
  addressChanged?(address: string | GeocodedPlace): void
}

/** Shows the address for which prices and offers are valid, and a button to change it. */
export class AddressWithChangeButton extends Component<AddressWithChangeButtonProps> {
  private readonly line = createRef<HTMLParagraphElement>()
  private address = this.props.initialAddress ?? ''
  private isLoading = !this.address
  private isUnmounted = false
  private stopListening = () => {}

  override async componentDidMount() {
    if (this.address) return
    this.stopListening = onHomeAddressChange(known => {
      if (!this.isUnmounted) this.setAddress(known?.full_address ?? '')
    })
    const known = await findShopperAddress().catch(logIfBug)
    this.isLoading = false
    if (known?.full_address && !this.address && !this.isUnmounted)
      this.setAddress(known.full_address)
  }

  override componentWillUnmount() {
    this.isUnmounted = true
    this.stopListening()
  }

  private setAddress(address: string | GeocodedPlace) {
    if (typeof address !== 'string') addressManager.storeAddress(address)
    this.address = typeof address === 'string' ? address : address.formatted_address
    this.props.addressChanged?.(address)
  }

  private async openDialog() {
    const { modalLocation = ModalLocation.underElement } = this.props
    const isBelow = Number(modalLocation) === ModalLocation.underElement
    try {
      const { askForAddress } = await import('./address-dialog')
      const place = await askForAddress(isBelow ? this.line.current : undefined)
      // A place without `formatted_address` has no text to show, so the old address stays.
      if (place?.formatted_address) this.setAddress(place)
    } catch (failure) {
      actions.showMessage('Error', failureText(failure))
    }
  }

  render() {
    if (!this.address) return this.isLoading ? <Skeleton lines={['60%']} /> : null
    return (
      <p ref={this.line} class="pm-note address-line">
        Based on address: {this.address}
        <i class="fa fa-location-arrow fa-small" />
        <button type="button" class="pm-clear-button" onClick={() => this.openDialog()}>
          Change address
        </button>
      </p>
    )
  }
}
