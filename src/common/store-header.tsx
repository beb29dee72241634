import { Component } from 'preact'
import { merchantsService } from '../models/merchants-service'
import { WidgetHeader } from '../pieces/widget-header'

interface StoreHeaderProps {
  merchantId: string
  onGoBack?(): void
  onClose(): void
}

/**
 * The header of a panel, with the store's name and a button that closes the panel. The name is loaded only
 * once. So pass the store's id also as `key`, or else the old name stays when the store changes.
 */
export class StoreHeader extends Component<StoreHeaderProps> {
  private storeName?: string

  override async componentWillMount() {
    const store = merchantsService().getMerchant(this.props.merchantId)
    this.storeName = (await store.catch(() => undefined))?.name
  }

  render({ onGoBack, onClose }: StoreHeaderProps) {
    return <WidgetHeader merchantName={this.storeName} onGoBack={onGoBack} onClose={onClose} />
  }
}
