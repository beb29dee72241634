/*
 * Shows the gift cards that a store has for sale, with grey lines in their place while they load.
 * AsyncContent runs the request and shows its failure, and the function below it chooses between
 * the list and a note that there are no cards. A tap on a card's button hands the card to onBuy,
 * and the purchase itself happens elsewhere.
 */
import { dataOrThrow } from '../client/data-or-throw'
import { orvix } from '../client/orvix'
import type { GiftCardRecord } from '../client/records/gift-card'
import { AsyncContent } from '../pieces/async-content'
import { PlaceholderPage } from '../pieces/placeholder-page'
import { Skeleton } from '../pieces/skeleton'
import { formatMoney } from '../tools/money'
import { Markup } from '../view/markup'
import { giftCardPriceText } from './gift-card-texts'

interface GiftCardsForSaleProps {
  merchantId: string
  onBuy(card: GiftCardRecord): void
}

/** The gift cards that a store sells. The list is loaded again each time it opens. */
export function GiftCardsForSale({ merchantId, onBuy }: GiftCardsForSaleProps) {
  // A missing answer, an answer without a list and an empty list all lead to the same note.
  // GiftCards mounts this component just while its "Buy" tab is selected, so a change of tabs and
  // back loads the list again.
  return (
    <AsyncContent
      load={() => dataOrThrow(orvix().merchants.getGiftCards(merchantId))}
      failureTitle="The gift cards didn’t load"
      placeholder={
        <div class="gift-card-container" role="status" aria-label="Loading">
          <Skeleton lines={['60%', '85%']} />
          <div class="gift-cards">
            {Array.from({ length: 3 }, () => (
              <Skeleton lines={['30%', '50%', '100%', '85%']} />
            ))}
          </div>
        </div>
      }
    >
      {answer =>
        answer?.gift_cards?.length ? (
          <GiftCardList cards={answer.gift_cards} onBuy={onBuy} />
        ) : (
          <PlaceholderPage
            icon="fa-gift"
            title="We are out of gift cards"
            subTitle="Please check again tomorrow or call us and we'll make one just for you :)"
          />
        )
      }
    </AsyncContent>
  )
}

interface GiftCardListProps extends Pick<GiftCardsForSaleProps, 'onBuy'> {
  cards: readonly GiftCardRecord[]
}

/**
 * The caller makes sure that there is at least one card. onBuy gets the whole record and not just
 * a price, because the purchase later reads the card's limits, credit and id from it.
 */
function GiftCardList({ cards, onBuy }: GiftCardListProps) {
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
              <i class="fa fa-gift" /> <b translate={false}>{giftCardPriceText(card)}</b> Online
              Gift Card
            </h3>
            <div class="card-body">
              <Markup text={card.description} />
            </div>
            <button type="button" class="button-pellmora-outline" onClick={() => onBuy(card)}>
              Buy {formatMoney(card.price)}
            </button>
          </article>
        ))}
      </div>
    </div>
  )
}
