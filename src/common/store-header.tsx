import { Component } from 'preact'
import { accepted } from '../client/accepted'
import { orvix } from '../client/orvix'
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
    const store = orvix().merchants.getDetails(this.props.merchantId)
    const answer = await accepted(store).catch(() => undefined)
    this.name = answer?.merchant.name
  }

  render({ onGoBack, onClose }: StoreHeaderProps) {
    return <WidgetHeader merchantName={this.name} onGoBack={onGoBack} onClose={onClose} />
  }
}
