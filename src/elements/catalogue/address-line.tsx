import { Component, createRef } from 'preact'
import { failureText } from '../../client/failure-text'
import type { GeocodedPlace } from '../../outside/maps/places'
import { Skeleton } from '../../pieces/skeleton'
import { logIfBug } from '../../tools/bugs'
import '../../tools/late-scripts'
import { actions } from '../services/actions'
import { addressManager } from '../services/address-manager'
import { onHomeAddressChange, shopperAddress } from '../services/shopper-address'

/** As an attribute it is a text: "1" is below the line, anything else the middle of the window. */
export const ModalLocation = { center: 0, underElement: 1 } as const

interface AddressLineProps {
  initialAddress?: string
  modalLocation?: number | string
  /** A line of text, or the place that the shopper chose. */
  addressChanged?(address: string | GeocodedPlace): void
}

/** For which address prices and offers hold, and the way to another one. */
export class AddressLine extends Component<AddressLineProps> {
  private readonly line = createRef<HTMLParagraphElement>()
  private address = this.props.initialAddress ?? ''
  private isLooking = !this.address
  private isGone = false
  private stopListening = () => {}

  override async componentDidMount() {
    if (this.address) return
    this.stopListening = onHomeAddressChange(known => {
      if (!this.isGone) this.announce(known?.full_address ?? '')
    })
    const known = await shopperAddress().catch(logIfBug)
    this.isLooking = false
    if (known?.full_address && !this.address && !this.isGone) this.announce(known.full_address)
  }

  override componentWillUnmount() {
    this.isGone = true
    this.stopListening()
  }

  private announce(address: string | GeocodedPlace) {
    if (typeof address !== 'string') addressManager.storeAddress(address)
    this.address = typeof address === 'string' ? address : address.formatted_address
    this.props.addressChanged?.(address)
  }

  private async change() {
    const { modalLocation = ModalLocation.underElement } = this.props
    const isBelow = Number(modalLocation) === ModalLocation.underElement
    try {
      const { askForAddress } = await import('./address-dialog')
      const place = await askForAddress(isBelow ? this.line.current : undefined)
      // Without a line of text it is no address that anybody could read.
      if (place?.formatted_address) this.announce(place)
    } catch (failure) {
      actions.showMessage('Error', failureText(failure))
    }
  }

  render() {
    if (!this.address) return this.isLooking ? <Skeleton lines={['60%']} /> : null
    return (
      <p ref={this.line} class="pm-note address-line">
        Based on address: {this.address}
        <i class="fa fa-location-arrow fa-small" />
        <button type="button" class="pm-clear-button" onClick={() => this.change()}>
          Change address
        </button>
      </p>
    )
  }
}
