import { Component } from 'preact'
import type { GiftCardRecord } from '../client/records/gift-card'
import { onPossibleSignOut } from '../models/on-possible-sign-out'
import { type Tab, Tabs } from '../pieces/tabs'
import { GiftCardsForSale } from './gift-cards-for-sale'
import { GiftCode } from './gift-code'
import { RedeemGiftCard } from './redeem-gift-card'

interface GiftCardsProps {
  merchantId: string
  onBuy(card: GiftCardRecord): void
  /** Called when the shopper may have more store credit than before. */
  onCreditChange(): void
}

type Screen = 'buy' | 'redeem'

const SCREENS: readonly Tab<Screen>[] = [
  { value: 'buy', title: 'Buy' },
  { value: 'redeem', title: 'Redeem' },
]

/** A store's gift cards, in two tabs: to buy one, and to redeem the code of one. */
export class GiftCards extends Component<GiftCardsProps> {
  private screen: Screen = 'buy'
  private readonly code = new GiftCode(this.props.merchantId, () => this.props.onCreditChange())
  private stopWatchingSignOut = () => {}

  override componentDidMount() {
    this.stopWatchingSignOut = onPossibleSignOut(() => {
      this.code.text = '' // Otherwise the next shopper could redeem the code.
    })
  }

  override componentWillUnmount() {
    this.stopWatchingSignOut()
  }

  private readonly show = (screen: Screen) => {
    this.screen = screen
  }

  render({ merchantId, onBuy }: GiftCardsProps) {
    return (
      <div class="pm-page gift-card-tabs">
        <Tabs label="Gift Cards" tabs={SCREENS} selected={this.screen} onSelect={this.show}>
          {this.screen === 'buy' ? (
            <GiftCardsForSale merchantId={merchantId} onBuy={onBuy} />
          ) : (
            <RedeemGiftCard code={this.code} />
          )}
        </Tabs>
      </div>
    )
  }
}
