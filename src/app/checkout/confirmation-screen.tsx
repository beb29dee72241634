/*
 * Shows the shopper what she has ordered, and congratulates her on store credit that the order has
 * earned. Nearly everything is drawn from the `order` prop, so the screen appears at once. The
 * store's record is requested when the screen is mounted, and the store's message and details are
 * left out until it is there. The pop-up with the credit follows after a delay, and uses the same
 * record for its text. Which orders had their pop-up is kept outside the component, so that it
 * outlasts each visit to the screen.
 */
import { Component } from 'preact'
import type { MerchantRecord } from '../../client/records/merchant'
import { messages } from '../../common/message-service'
import { shortChosenPaymentText } from '../../models/card-texts'
import { productOption } from '../../models/option-texts'
import { staticMapUrl } from '../../outside/maps/static-map'
import { BillLines } from '../../pieces/bill-lines'
import { openPopup } from '../../pieces/popup'
import { ProductImage } from '../../pieces/product-image'
import { asList } from '../../tools/as-list'
import { formatTime } from '../../tools/format-time'
import { inBackground } from '../../tools/in-background'
import { formatMoney } from '../../tools/money'
import { settings } from '../../tools/settings'
import { shortId } from '../../tools/short-id'
import { Markup } from '../../view/markup'
import { runLater } from '../../view/run-later'
import type { CartHost } from '../cart-host'
import type { CheckoutFlow, ConfirmedOrder } from './checkout-flow'

interface ConfirmationProps {
  /** What this screen needs from the page around it. */
  flow: Pick<CheckoutFlow, 'customerService' | 'getMerchant'> & {
    /**
     * The share button is drawn only if the page offers this function.
     */
    readonly page: Pick<CartHost, 'recommendShop'>
  }
  /** What the shopper has ordered. The backend's own record of the order is `order.backendAnswer.order`. */
  order: ConfirmedOrder
}

/** How long the shopper sees the bill before a pop-up with the earned store credit covers it. */
const CONGRATULATION_DELAY_MS = 1000

/**
 * The ids of orders whose earned store credit was shown in a pop-up. The shopper may return to this screen,
 * and sees the pop-up only once.
 */
const congratulatedOrderIds = new Set<string>()

/**
 * An instance belongs to one order: the date is computed when it is created, and the store and the
 * credit are looked up only on mounting. Another order needs a new instance, not just new props.
 */
export class ConfirmationScreen extends Component<ConfirmationProps> {
  /**
   * Undefined until the record has loaded, and for good if loading fails, so each use has to allow
   * for that. It is a plain field, not Preact state: setting it doesn't by itself draw the screen
   * again.
   */
  private merchant?: MerchantRecord
  /**
   * Does nothing until a pop-up is scheduled, so that unmounting can call it in any case.
   */
  private cancelCongratulation = () => {}
  /** When the order is due, not when it was placed. An order for as soon as possible is due now. */
  private readonly orderDate = formatTime(
    this.props.order.dueDate ?? new Date(),
    'MMM d, yyyy h:mm a',
  )

  override componentDidMount() {
    const { flow, order } = this.props
    const { id, transaction_note, store_credit_earned } = order.backendAnswer.order
    if (transaction_note) messages().warning(transaction_note, 'Warning')
    const merchantId = order.lines[0]?.merchant_id ?? ''
    // Nothing waits for this request. The sum, the bill and the ordered lines don't depend on it.
    inBackground(
      flow.getMerchant(merchantId).then(merchant => {
        this.merchant = merchant
      }),
    )
    // Credit that is missing or 0 schedules nothing. The id isn't remembered here but when the
    // pop-up opens, so a shopper who leaves within the delay still gets her pop-up on the next
    // visit.
    if (store_credit_earned && !congratulatedOrderIds.has(id))
      this.cancelCongratulation = runLater(CONGRATULATION_DELAY_MS, () =>
        this.congratulate(id, store_credit_earned),
      )
  }

  override componentWillUnmount() {
    // Without this, the pop-up could open over the screen to which the shopper has gone.
    this.cancelCongratulation()
  }

  /**
   * Runs after the delay, which gives the store's record time to arrive. In points mode, 0.6 ends
   * here without marking the order, while 2 goes on to the pop-up.
   */
  private congratulate(id: string, earned: number) {
    // A store that counts credit in points gives only whole points: the shopper has earned nothing.
    if (this.merchant?.store_credit_points_mode && earned < 1) return
    congratulatedOrderIds.add(id)
    void openPopup({
      cssClass: 'congrats-container',
      // Passed as a function, so the store's record is read when the text is built, not when the
      // pop-up is requested.
      message: () => this.congratulationText(earned),
      buttons: [{ text: 'Done', type: 'button-pellmora-alt' }],
    })
  }

  /**
   * The line about the credit still missing needs the store's record, and is left out if nothing
   * is missing. The amount itself is formatted even without the record.
   */
  private congratulationText(earned: number) {
    const { customerService } = this.props.flow
    const { merchant } = this
    return (
      <>
        <h2 class="congrats-banner pm-primary-background">Congratulations!</h2>
        <p>You've Just Earned Store Credit**</p>
        <p class="congrats-emblem pm-figure" translate={false}>
          {customerService.formatStoreCredit(earned, merchant)}
        </p>
        {merchant && customerService.missingStoreCredits(merchant) > 0 && (
          <p>
            Keep shopping you need {customerService.missingStoreCreditsFormatted(merchant, true)}{' '}
            more store credit!
          </p>
        )}
        <p class="pm-note">
          ** Store credit will only be applied after the store has accepted the order
        </p>
      </>
    )
  }

  /**
   * Amounts, the note and the address come from the backend's answer, while the bottles come from
   * the lines of the cart as ordered. The address is shown for every offer type except a pick-up,
   * so for shipping too.
   */
  render({ flow, order: { backendAnswer, lines, offerType } }: ConfirmationProps) {
    // Taken out of `page` and called on its own, so the function can't rely on `this` being the
    // page.
    const { recommendShop } = flow.page
    const { order, user } = backendAnswer
    // Counts bottles, not lines: two lines with quantities 2 and 1 give "3 Items".
    const itemCount = lines.reduce((sum, { quantity }) => sum + quantity, 0)
    return (
      <div class="pm-content">
        <div class="confirmation-thanks pm-primary-background">
          <p>
            <i class="fa fa-clock fa-small" /> {this.orderDate}
          </p>
          <h1>Thank you!</h1>
          <p>We’ve received your order.</p>
        </div>
        <div class="pm-stack">
          <Markup text={this.merchant?.personalized_merchant_message} />
          <section>
            <p class="confirmation-sum">
              <span class="pm-figure" translate={false}>
                {formatMoney(order.total_amount)}
              </span>
              <span class="pm-note">
                {itemCount} {itemCount > 1 ? 'Items' : 'Item'}
                <br />
                Order #{shortId(order.id)}
              </span>
            </p>
            {this.bill()}
          </section>
          {recommendShop && (
            <button type="button" class="button-pellmora-outline" onClick={() => recommendShop()}>
              <i class="fa fa-share fa-small" /> Share
              {flow.customerService.getInviteMessage() && ' and get rewarded'}
            </button>
          )}
          <ul class="pm-list">
            {lines.map(line => (
              <li key={line.option.option_id} class="order-line">
                <span class="pm-stage">
                  <ProductImage product={line} hasNameBeside />
                </span>
                <span class="pm-item-text">
                  <span>{[line.name, productOption(line.option)].filter(Boolean).join(', ')}</span>{' '}
                  <small translate={false}>for {formatMoney(line.price)}</small>
                  {line.option.selected_product_modifiers?.map(({ id, title, fee }) => (
                    <small key={id}>
                      {title} <span translate={false}>{formatMoney(fee)}</span>
                    </small>
                  ))}
                </span>
                <span translate={false}>x{line.quantity}</span>
              </li>
            ))}
          </ul>
          {offerType !== 'pick_up' && (
            <dl class="confirmation-facts">
              <dt>Delivery Address:</dt>
              <dd>{user?.delivery_address?.full_address}</dd>
              {order.order_note && (
                <>
                  <dt>Delivery Note:</dt>
                  <dd>{order.order_note}</dd>
                </>
              )}
            </dl>
          )}
          {this.merchant && <StoreDetails merchant={this.merchant} />}
        </div>
      </div>
    )
  }

  /**
   * The total gets a row of its own, with the payment text beside it, so its entry is filtered out
   * of the other lines and doesn't appear twice. `asList` lets an answer without price lines
   * through: then only the total is shown.
   */
  private bill() {
    const { flow, order } = this.props
    const { price_descriptors, total_amount } = order.backendAnswer.order
    // The empty object stands for nobody being signed in.
    const card = shortChosenPaymentText(flow.customerService.getCustomer() ?? {})
    return (
      <BillLines lines={asList(price_descriptors).filter(({ key }) => key !== 'total_amount')}>
        <div class="pm-bill-total">
          <dt>
            Total{' '}
            {card && (
              <span class="pm-note">
                <i class="fa fa-credit-card fa-small" /> {card}
              </span>
            )}
          </dt>
          <dd>{formatMoney(total_amount)}</dd>
        </div>
      </BillLines>
    )
  }
}

/**
 * Drawn only once the store's record is there, but parts of that record may be missing: without a
 * phone number there is no call button, and without both coordinates no map.
 */
function StoreDetails({ merchant }: { merchant: MerchantRecord }) {
  const { name, phone_number, address } = merchant
  // A missing address leaves both values undefined. The check below compares with null because 0
  // is a valid coordinate, which a plain truth test would reject.
  const { lat, lng } = address?.address_properties ?? {}
  // The map link searches for the full address, or else for the coordinates as "lat,lng", encoded
  // because either may contain characters with a meaning in a URL. The picture is half as wide as
  // the page less 40 pixels: a page of 1000 gives 480.
  return (
    <section class="confirmation-store">
      <h2>Store Details</h2>
      <p>
        Your order will be fulfilled by <strong>{name}.</strong>
      </p>
      {lat != null && lng != null && (
        <a
          class="store-map"
          href={settings.mapSearch + encodeURIComponent(address?.full_address ?? `${lat},${lng}`)}
          target="_blank"
          rel="noopener"
          aria-label="Map"
        >
          <img src={staticMapUrl({ lat, lng }, (document.body.clientWidth - 40) / 2, 150)} alt="" />
        </a>
      )}
      {phone_number && (
        <a class="button-pellmora-outline" href={`tel:${phone_number}`}>
          <i class="fa fa-phone" /> {phone_number}
        </a>
      )}
    </section>
  )
}
