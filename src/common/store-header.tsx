import { Component } from 'preact'
import { merchants } from '../models/merchants-service'
import { WidgetHeader } from '../pieces/widget-header'

interface StoreHeaderProps {
  merchantId: string
  onGoBack?(): void
  onClose(): void
}

/** Closes the panel in which a page stands, and says whose page it is. To be keyed by the store. */
export class StoreHeader extends Component<StoreHeaderProps> {
  private name?: string

  override async componentWillMount() {
    const store = merchants().getMerchant(this.props.merchantId)
    this.name = (await store.catch(() => undefined))?.name
  }

  render({ onGoBack, onClose }: StoreHeaderProps) {
    return <WidgetHeader merchantName={this.name} onGoBack={onGoBack} onClose={onClose} />
  }
}
