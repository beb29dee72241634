/*
 * Loads a store's gift cards when the component mounts and shows one of four things: the reason
 * for a failure, a spinner, a note that there are none, or the list. The load writes its outcome
 * to two fields, and render tests them in that order, the failure first.
 */
import { Component } from 'preact'
import { accepted } from '../client/accepted'
import { orvix } from '../client/orvix'
import type { GiftCardRecord } from '../client/records/gift-card'
import { wordsFor } from '../client/words-for'
import { NotLoaded } from '../pieces/not-loaded'
import { PlaceholderPage } from '../pieces/placeholder-page'
import { Spinner } from '../pieces/spinner'
import { money } from '../tools/money'
import { Markup } from '../view/markup'
import { priceOf } from './gift-card-texts'

interface GiftCardOffersProps {
  merchantId: string
  onBuy(card: GiftCardRecord): void
}

/** The gift cards that a store sells, fetched anew whenever they are shown. */
export class GiftCardOffers extends Component<GiftCardOffersProps> {
  /**
   * Undefined until an answer has come, which render shows as the spinner. An empty array means
   * that the store has no cards.
   */
  private cards?: GiftCardRecord[]
  private failure?: string

  /**
   * Mounting is the one automatic load. A new merchantId on a mounted component doesn't start
   * another.
   */
  override componentWillMount() {
    void this.load()
  }

  /**
   * An arrow function, so that it keeps its "this" when NotLoaded gets it as onRetry. A failed
   * request ends in the failure field and not in a rejection, so callers needn't handle one.
   */
  private readonly load = async () => {
    // Without this, the old error would stay on the screen during a retry instead of the spinner.
    this.failure = undefined
    try {
      const answer = await accepted(orvix().merchants.getGiftCards(this.props.merchantId))
      this.cards = answer?.gift_cards ?? []
    } catch (failure) {
      this.failure = wordsFor(failure)
    }
  }

  render({ onBuy }: GiftCardOffersProps) {
    const { cards, failure } = this
    if (failure)
      return <NotLoaded title="The gift cards didn’t load" reason={failure} onRetry={this.load} />
    if (!cards)
      return (
        <div class="gift-cards-coming pm-primary-color" role="status" aria-label="Loading">
          <Spinner />
        </div>
      )
    if (!cards.length)
      return (
        <PlaceholderPage
          icon="fa-gift"
          title="We are out of gift cards"
          subTitle="Please check again tomorrow or call us and we'll make one just for you :)"
        />
      )
    return (
      <div class="gift-card-container pm-secondary-background">
        <header>
          <h2 class="pm-primary-color">Please scroll to see our gift card options below</h2>
          <p class="pm-note">These gift cards are to be used for online purchases only</p>
        </header>
        <div class="gift-cards">
          {cards.map(card => (
            <article key={card.id} class="gift-card pm-card">
              <h3 class="card-title pm-primary-alt-color">
                <i class="fa fa-gift" /> <b translate={false}>{priceOf(card)}</b> Online Gift Card
              </h3>
              <div class="card-body">
                <Markup text={card.description} />
              </div>
              <button type="button" class="button-pellmora-outline" onClick={() => onBuy(card)}>
                Buy {money(card.price)}
              </button>
            </article>
          ))}
        </div>
      </div>
    )
  }
}
