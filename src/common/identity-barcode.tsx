import { Component } from 'preact'
import { orvix } from '../client/orvix'
import type { IdentityBarcode as IdentityBarcodeRecord } from '../client/records/app-config'

interface IdentityBarcodeProps {
  /** The app's bundle id. */
  id: string
  /** The kind of barcode. Only "app" is supported: for any other kind, nothing is shown. */
  kind: string
}

/** Shows the barcode by which a store's till recognises a customer, in apps that have such a barcode. */
export class IdentityBarcode extends Component<IdentityBarcodeProps> {
  private barcode?: NonNullable<IdentityBarcodeRecord['app_barcode']>[string]

  override async componentDidMount() {
    const { id, kind } = this.props
    if (kind !== 'app') return
    // Few apps have such a barcode, so a failed request isn't worth an error message.
    const answer = await orvix()
      .appConfig.getIdentityBarcode(id)
      .catch(() => undefined)
    const { enabled, app_barcode } = answer?.data ?? {}
    if (enabled) this.barcode = app_barcode?.[id]
  }

  render() {
    const { barcode } = this
    if (!barcode) return null
    return (
      <section class="identity-barcode pm-card">
        <h2>Your checkout code</h2>
        <img src={barcode.image} alt="" />
        <p>{barcode.raw?.data}</p>
      </section>
    )
  }
}
